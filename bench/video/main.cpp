// Frame times of the game while it plays a video, and the delay between the video's sound and its pictures.
//
//   bench-video FILE   a clip with a white flash and a beep each second
//
// A cutscene plays it at 60 frames a second. Frames are measured in CPU time of the main thread. Without a sound card,
// the game fetches the sound from OpenAL itself, with a function that this program replaces to find the beeps.
#define AL_ALEXT_PROTOTYPES
#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <mutex>
#include <thread>
#include <vector>

#include "../Game.h"
#include "jivo/game/cutscenes/VideoCutscene.h"
#include "lime/utils/Timer.h"
#include "openfl/renderer/Renderer.h"

using namespace jivo;

namespace {

// Start times of a signal that comes about once a second. "there" is whether it is present at the time "when".
class Beginnings {
 public:
  void see(bool there, double when) {
    if (there && when - last_ > 400) times.push_back(when);
    if (there) last_ = when;
  }
  std::vector<double> times;

 private:
  double last_ = -1000;
};
Beginnings beeps, flashes;
std::mutex beepsMutex;

}  // namespace

// Replaces OpenAL's function of this name: calls it, then searches its samples for beeps.
extern "C" void alcRenderSamplesSOFT(ALCdevice* device, ALCvoid* buffer, ALCsizei samples) {
  static const auto real = reinterpret_cast<decltype(&alcRenderSamplesSOFT)>(dlsym(RTLD_NEXT, "alcRenderSamplesSOFT"));
  const double start = bench::wallTime();
  real(device, buffer, samples);
  const auto* sample = static_cast<const int16_t*>(buffer);
  std::scoped_lock lock(beepsMutex);
  for (int i = 0; i < samples; ++i) beeps.see(std::abs(sample[i * 2]) > 6000, start + i / 44.1);
}

int main(int argc, char** argv) {
  if (argc < 2) return std::fputs("bench-video FILE\n", stderr), 1;
  const std::filesystem::path clip = std::filesystem::absolute(argv[1]);
  setenv("ALSOFT_DRIVERS", "none", 1);
  bench::Game program([&](const std::filesystem::path& mod) {
    std::filesystem::create_directories(mod / "videos");
    std::filesystem::create_symlink(clip, mod / "videos/clip.mp4");
  });

  bool over = false;
  std::vector<double> frames;
  const double start = bench::wallTime();
  for (int i = 0; !over; ++i) {
    if (i == 60)
      backend::system::Main::game->_state->openSubState(
          make<game::cutscenes::VideoCutscene>("assets/videos/clip.mp4", Function([&] { over = true; })));
    // "shown" is taken before the frame, because most of the frame's time is software rendering.
    const double before = bench::processorTime(), shown = bench::wallTime();
    lime::utils::Timer::runAll();
    program.frame(16);
    if (i >= 60) frames.push_back(bench::processorTime() - before);
    std::array<uint8_t, 4> pixel{};
    openfl::renderer::Renderer::current()->readPixels(32, 18, 1, 1, pixel.data());
    flashes.see(std::min({pixel[0], pixel[1], pixel[2]}) > 240, shown);
    World::Unlock unlock;
    const double next = start + (i + 1) * 1000 / 60.0;
    std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(next - bench::wallTime()));
  }

  std::sort(frames.begin(), frames.end());
  const auto share = [&](double part) { return frames[static_cast<size_t>(part * (frames.size() - 1))]; };
  std::printf("a frame: median %.2f ms, 99 %% below %.2f ms, slowest %.2f ms\n", share(0.5), share(0.99), share(1));
  std::scoped_lock lock(beepsMutex);
  double least = 1e9, most = -1e9;
  for (const double beep : beeps.times) {
    const auto near = [&](double a, double b) { return std::abs(a - beep) < std::abs(b - beep); };
    const double after = *std::min_element(flashes.times.begin(), flashes.times.end(), near) - beep;
    least = std::min(least, after);
    most = std::max(most, after);
  }
  std::printf("%zu flashes, %zu beeps: pictures %.0f to %.0f ms after their sound\n", flashes.times.size(),
              beeps.times.size(), least, most);
}
