/*
 * Packs a folder in stages: walk() lists the files, compressSome() starts threads that run
 * compress() on slices of this list, and writeFolderToZip() collects the results in the list's
 * order and passes them to the writer. The threads and their results point into the list, so it
 * must not change once walk() is done. The writer from createZipFile() is a NewArchive, which
 * leaves an existing archive in place until close() finds the new one complete.
 */
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>
#include <future>
#include <memory>
#include <thread>

#include "jivo/backend/utils/ZipJob.h"
#include "jivo/backend/utils/ZipUtil.h"
#include "lime/utils/Log.h"
#include "runtime/Date.h"
#include "runtime/Files.h"
#include "runtime/Packing.h"
#include "sys/io/FileOutput.h"
#include "sys/thread/Thread.h"

namespace jivo::backend::utils {
namespace {

// Several threads compress files without the global lock, kShare bytes at a time. Writing to the archive needs the
// lock, so it is done in batches of kBatch bytes.
constexpr size_t kShare = 1 << 20, kBatch = 8 << 20;

struct Found {
  std::string path;
  std::string name;  // name of the entry in the archive
};

struct Folder {
  std::string path, name;
  std::vector<std::pair<dev_t, ino_t>> above;  // parent folders, to detect cycles of symbolic links
};

// A compressed file, held outside of runtime objects so that threads can create it without the
// global lock. "file" points into the list of found files, which has to outlive it.
struct Compressed {
  const Found* file;
  uint32_t crc;
  size_t size;
  std::vector<uint8_t> data;
};
using Share = std::vector<Compressed>;

// Compresses the files from "file" up to, but not including, "end". An unreadable file throws
// here, and the error reaches the packing job through the future's get().
Share compress(const Found* file, const Found* end) {
  Share share;
  for (; file != end; ++file) {
    // Cleared first, because an old value would otherwise be reported if readText() fails without
    // setting errno.
    errno = 0;
    auto content = files::readText(file->path);
    if (!content) fail(file->path, errno ? std::strerror(errno) : "can't be read");
    share.push_back({file, packing::crc32(*content), content->size(), packing::pack(*content, 1)});
  }
  return share;
}

// Starts compressing the next files: on half of the cores, because the game continues meanwhile, and with a limit for
// memory. Small files share a thread, because starting a thread takes longer than compressing a small file.
std::vector<std::future<Share>> compressSome(const std::vector<Found>& found, size_t next) {
  // hardware_concurrency() may return 0, and half of 1 is 0 too, so at least one share is always
  // allowed.
  const size_t most = std::max(std::thread::hardware_concurrency() / 2, 1u);
  std::vector<std::future<Share>> some;
  for (uintmax_t bytes = 0; next < found.size() && some.size() < most && bytes < 8 * kBatch;) {
    const size_t first = next;
    // With an error code, file_size() doesn't throw for a file that has vanished. compress() fails
    // later when it tries to read it.
    std::error_code failed;
    // A share ends with the file that reaches kShare: of files with 400 KB each, it takes three,
    // since two make only 800 KB. A bigger file fills a share alone, if it comes first.
    for (uintmax_t end = bytes + kShare; next < found.size() && bytes < end; ++next)
      bytes += std::filesystem::file_size(found[next].path, failed);
    // A future from std::async waits for its running thread when it is destroyed. If one share
    // throws, the others therefore end before the list they point into is freed.
    some.push_back(std::async(compress, &found[first], found.data() + next));
  }
  return some;
}

// Both lists are searched for the name in lower case, so a whitelist entry with capitals has no
// effect.
bool isBanned(const std::string& name, const Array<String>& whitelist) {
  String lower = String(name).toLowerCase();
  return ZipUtil::bannedNames.contains(lower) && !(whitelist && whitelist.contains(lower));
}

// Adds the files below a folder to "found". Folders get no entries of their own, so empty ones
// don't appear in the archive.
void walk(Folder folder, const Array<String>& whitelist, std::vector<Found>& found) {
  struct stat status;
  if (stat(folder.path.c_str(), &status) != 0 || access(folder.path.c_str(), R_OK | X_OK) != 0)
    fail(folder.path, std::strerror(errno));
  std::pair<dev_t, ino_t> self(status.st_dev, status.st_ino);
  // Device and inode identify a folder whatever path led to it. Only the folders above count: one
  // that is reached through two separate links is packed twice, but a link to a parent ends here.
  if (std::find(folder.above.begin(), folder.above.end(), self) != folder.above.end()) return;
  folder.above.push_back(self);
  std::vector<std::string> names;
  {
    // Only the listing runs without the lock; isBanned() below creates String objects, which need
    // it.
    World::Unlock unlock;
    names = files::list(folder.path);
  }
  for (const std::string& name : names) {
    if (isBanned(name, whitelist)) continue;
    std::string path = folder.path + "/" + name, inside = folder.name.empty() ? name : folder.name + "/" + name;
    if (files::isFolder(path))
      walk({path, inside, folder.above}, whitelist, found);
    else
      found.push_back({path, inside});
  }
}

// Makes a prefix fit for entry names: "/mods/a/" becomes "mods/a". A path of slashes only becomes
// empty, and walk() then adds no folder in front of the names.
std::string trimSlashes(std::string path) {
  std::replace(path.begin(), path.end(), '\\', '/');
  path.erase(0, path.find_first_not_of('/'));
  path.erase(path.find_last_not_of('/') + 1);
  return path;
}

}  // namespace

Ref<ZipProgress> ZipUtil::writeFolderToZip(const Ref<ZipWriter>& zip, const String& path, const String& prefix,
                                           const Ref<ZipProgress>& prog, const Array<String>& whitelist) {
  Ref<ZipProgress> progress = orNew(prog);
  return run(progress, [&] {
    std::vector<Found> found;
    std::string folder = files::find(path.view());
    walk({folder.empty() ? path.str() : folder, trimSlashes(prefix.str()), {}}, whitelist, found);
    progress->fileCount = static_cast<int>(found.size());
    // "next" moves on only as results are collected, so each call of compressSome() starts at the
    // first file without a result. Its shares are all collected before "bytes" is tested again, so
    // a batch can exceed kBatch.
    for (size_t next = 0; next < found.size();) {
      std::vector<Compressed> batch;
      {
        World::Unlock unlock;
        for (size_t bytes = 0; next < found.size() && bytes < kBatch;)
          for (std::future<Share>& share : compressSome(found, next))
            for (Compressed& file : share.get()) {
              progress.get()->set_curFile(static_cast<int>(next++));
              bytes += file.data.size();
              batch.push_back(std::move(file));
            }
      }
      for (Compressed& file : batch) {
        World::yield();
        // Read before the record is built, because building it moves file.data away.
        int dataSize = static_cast<int>(file.data.size());
        zip->writeFile(Record{{"fileName", String(file.file->name)},
                              {"fileSize", static_cast<int>(file.size)},
                              {"fileTime", Date::now()},
                              {"compressed", true},
                              {"dataSize", dataSize},
                              {"data", Bytes::of(std::move(file.data))},
                              {"crc32", file.crc}});
      }
    }
    // Not reached if a file failed. The archive then stays without its directory, and a NewArchive
    // doesn't replace the existing file.
    zip->writeCDR();
  });
}

Ref<ZipProgress> ZipUtil::writeFolderToZipAsync(const Ref<ZipWriter>& zip, const String& path, const String& prefix) {
  auto progress = make<ZipProgress>();
  // The lambda copies its references, which keeps the writer alive until the thread ends. Errors
  // of the job land in the progress, because writeFolderToZip() does its work inside run().
  sys::thread::Thread::create([=] { writeFolderToZip(zip, path, prefix, progress); });
  return progress;
}

namespace {

// Writes to a temporary file, which replaces the old archive when the new archive is complete and closed. If a mod
// forgets to call close(), finalize() calls it.
class NewArchive final : public ZipWriter {
 public:
  void construct(const String& path) {
    path_ = path;
    content_ = std::make_unique<files::AtomicFile>(path.view());
    // The stream closes its own descriptor, so it gets a duplicate, and the one in content_ stays
    // open for finish().
    const int stream = content_->descriptor() < 0 ? -1 : dup(content_->descriptor());
    FILE* file = stream < 0 ? nullptr : fdopen(stream, "wb");
    if (!file) throwValue("Could not open "_s + path + ": "_s + String(std::strerror(errno)));
    ZipWriter::construct(make<sys::io::FileOutput>(file));
  }
  void close() override {
    // Moved out first, so that a second close() or finalize() can't finish the file again, even if
    // this one throws. The writer is closed before finish(), as the stream may still buffer bytes.
    const std::unique_ptr<files::AtomicFile> content = std::move(content_);
    ZipWriter::close();
    if (content && isComplete() && !content->finish())
      throwValue("Could not write "_s + path_ + ": "_s + String(std::strerror(errno)));
  }

 protected:
  ~NewArchive() override { NewArchive::finalize(); }
  void finalize() noexcept override {
    // An exception that leaves a noexcept function ends the program, hence guarded(). An
    // incomplete archive is dropped without finish().
    if (content_ && isComplete()) lime::utils::guarded("jivo.backend.utils.ZipUtil", [this] { close(); });
    content_ = nullptr;
  }

 private:
  String path_;
  std::unique_ptr<files::AtomicFile> content_;
};

}  // namespace

Ref<ZipWriter> ZipUtil::createZipFile(const String& path) { return make<NewArchive>(path); }

Ref<List> ZipUtil::arrayToList(const Array<Value>& array) {
  auto list = make<List>();
  // Each push() puts its item in front: 1, 2, 3 becomes 3, 2, 1.
  for (const Value& item : array) list->push(item);
  return list;
}

}  // namespace jivo::backend::utils
