// Packs and unpacks a folder of 500 MB while a simulated game runs at 120 frames a second. Then does the same
// with the zip and unzip commands, if they are installed.
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "jivo/backend/utils/ZipUtil.h"
#include "runtime/Files.h"

using jivo::backend::utils::ZipProgress;
using jivo::backend::utils::ZipUtil;
using Clock = std::chrono::steady_clock;

namespace {

double since(Clock::time_point start) { return std::chrono::duration<double>(Clock::now() - start).count(); }

// Half of the files are text; the other half are random bytes, which can't be compressed, like sounds and images.
void fill(const std::string& folder) {
  uint64_t state = 1;
  for (int file = 0; file < 2000; ++file) {
    std::string content;
    while (content.size() < 250'000) {
      state = state * 6364136223846793005u + 1442695040888963407u;
      if (file % 2)
        content.append(reinterpret_cast<const char*>(&state), 8);
      else
        content += "{\"time\":" + std::to_string(state >> 50) + ",\"id\":" + std::to_string(state >> 62) + "}";
    }
    files::write(folder + "/in/" + std::to_string(file % 50) + "/" + std::to_string(file), content);
  }
}

template <class Done>
void play(const char* name, Done done) {
  auto start = Clock::now();
  double longest = 0;
  while (!done(since(start))) {
    auto frame = Clock::now();
    while (since(frame) < 0.003) {  // simulates the game's own work
    }
    World::Unlock unlock;
    std::this_thread::sleep_until(frame + std::chrono::microseconds(8333));
    auto due = Clock::now();
    World::Lock lock;
    longest = std::max(longest, since(due));
  }
  std::printf("%-16s %5.2f s, longest wait of a frame %.1f ms\n", name, since(start), longest * 1000);
}

void play(const char* name, const Ref<ZipProgress>& progress) {
  play(name, [&](double) { return progress->done; });
  if (progress->error) std::puts(progress->error->message.c_str());
}

void run(const char* name, const std::string& command) {
  auto start = Clock::now();
  if (std::system(command.c_str()) == 0) std::printf("%-16s %5.2f s\n", name, since(start));
}

}  // namespace

int main() {
  World::Lock lock;
  char name[] = "/tmp/vantor-bench-XXXXXX";
  const std::string folder = mkdtemp(name);
  fill(folder);
  play("baseline", [](double seconds) { return seconds > 3; });  // frame delays without packing, for comparison
  auto writer = ZipUtil::createZipFile(String(folder + "/ours.zip"));
  play("pack", ZipUtil::writeFolderToZipAsync(writer, String(folder + "/in")));
  writer->close();
  play("unpack", ZipUtil::uncompressZipAsync(ZipUtil::openZip(String(folder + "/ours.zip")), String(folder + "/out")));
  run("zip -1", "cd " + folder + " && zip -1 -q -r theirs.zip in 2>/dev/null");
  run("unzip", "cd " + folder + " && unzip -q theirs.zip -d theirs 2>/dev/null");
  run("same files", "diff -r " + folder + "/in " + folder + "/out");
  std::filesystem::remove_all(folder);
}
