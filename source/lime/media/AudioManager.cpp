#include "lime/media/AudioManager.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <future>
#include <mutex>
#include <string_view>
#include <thread>

#include "lime/_internal/backend/native/NativeAudioSource.h"
#include "lime/app/MainThread.h"
#include "lime/media/openal/AL.h"
#include "lime/system/System.h"
#include "lime/utils/Log.h"

namespace lime::media {
namespace {

using _internal::backend::native::NativeAudioSource;
using system::System;

struct Device {
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  bool silent = false;         // true: our replacement for a missing sound card
  bool hasRealOutput = false;  // a real output: neither "silent" nor OpenAL's own null device
};
Device current;
std::future<Device> opening;  // opened on another thread while the window opens, which makes the start faster
int generation = 0;
double nextCheck = 0;
bool isReopening = false;

// The audio device drives the song clock, so without a sound card a silent device consumes the samples in real time.
// Every few seconds, reopenIfLost() checks whether a real device has appeared.
constexpr int kSilentRate = 44100;
std::jthread silence;

void consumeSilently(std::stop_token stop, ALCdevice* from) {
  using namespace std::chrono;
  constexpr int kStep = kSilentRate / 100;
  int16_t unheard[kStep * 2];
  for (auto next = steady_clock::now(); !stop.stop_requested(); std::this_thread::sleep_until(next)) {
    alcRenderSamplesSOFT(from, unheard, kStep);
    next = std::max(next + 10ms, steady_clock::now() - 100ms);  // after a suspend, skips the missed time
  }
}

// Silences OpenAL and ALSA: they report a missing sound card in a dozen lines, and our own message is enough.
void ignore(const char*, int, const char*, int, const char*, ...) {}
void quieten() {
  setenv("ALSOFT_LOGLEVEL", "0", 0);
  void* alsa = dlopen("libasound.so.2", RTLD_LAZY);
  void* setHandler = alsa ? dlsym(alsa, "snd_lib_error_set_handler") : nullptr;
  if (setHandler) reinterpret_cast<int (*)(decltype(&ignore))>(setHandler)(ignore);
}

void close(Device closed) {
  if (closed.context) alcDestroyContext(closed.context);
  if (closed.device) alcCloseDevice(closed.device);
}

// Opens the default device, or a silent one if that fails. May run on any thread.
Device open() {
  const ALCint silent[] = {
      ALC_FREQUENCY, kSilentRate, ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT, 0};
  Device opened{alcOpenDevice(nullptr)};
  opened.silent = !opened.device;
  if (opened.silent) opened.device = alcLoopbackOpenDeviceSOFT(nullptr);
  if (opened.device) opened.context = alcCreateContext(opened.device, opened.silent ? silent : nullptr);
  if (opened.context) {
    const char* name = alcGetString(opened.device, ALC_ALL_DEVICES_SPECIFIER);
    opened.hasRealOutput = !opened.silent && !(name && std::string_view(name) == "No Output");
    return opened;
  }
  close(opened);
  return {};
}

void use(const Device& opened) {
  current = opened;
  if (!opened.device) return;
  ++generation;
  alcMakeContextCurrent(opened.context);
  if (opened.silent) silence = std::jthread(consumeSilently, opened.device);
}

Device& awaitDevice() {
  if (!opening.valid()) return current;
  use(opening.get());
  if (!current.device || current.silent)
    utils::Log::warn("No sound device: playing in silence", "lime.media.AudioManager");
  return current;
}

// Continues all sounds on the new device if it is better than the current one; else closes the new one again.
void moveTo(const Device& opened) {
  isReopening = false;
  nextCheck = System::seconds() + 5;
  bool better = awaitDevice().device && (current.silent ? !opened.silent : !AudioManager::isConnected());
  if (!better || !opened.device) {
    close(opened);
    return;
  }
  AudioManager::shutdown();
  use(opened);
  for (const Ref<NativeAudioSource>& source : NativeAudioSource::initBuffers.copy()) source->reopen();
}

}  // namespace

void AudioManager::init() {
  if (current.device || opening.valid()) return;
  static std::once_flag once;
  std::call_once(once, quieten);
  opening = std::async(open);
}

void AudioManager::shutdown() {
  openal::AL::finishBuffers();
  Device closed = std::exchange(awaitDevice(), {});
  silence = {};  // stops the thread and waits for its end
  alcMakeContextCurrent(nullptr);
  close(closed);
}

bool AudioManager::isOpen() noexcept { return awaitDevice().device != nullptr; }

int AudioManager::deviceGeneration() noexcept { return awaitDevice().device ? generation : 0; }

bool AudioManager::hasRealOutput() noexcept { return awaitDevice().hasRealOutput; }

bool AudioManager::isConnected() noexcept {
  ALCint connected = 1;
  if (awaitDevice().device && alcIsExtensionPresent(current.device, "ALC_EXT_disconnect"))
    alcGetIntegerv(current.device, ALC_CONNECTED, 1, &connected);
  return connected;
}

void AudioManager::reopenIfLost() {
  if (isReopening || System::seconds() < nextCheck || (isConnected() && !current.silent)) return;
  isReopening = true;
  app::inBackground(open, moveTo);  // in the background, because opening a device may take longer than a frame
}

void AudioManager::refillStreams() {
  static double next = 0;
  const double now = System::seconds();
  if (now < next) return;
  next = now + NativeAudioSource::STREAM_TIMER_FREQUENCY / 1000.0;
  for (const Ref<NativeAudioSource>& source : NativeAudioSource::initBuffers.copy())
    if (source->stream && source->playing) source->refillBuffers();
}

}  // namespace lime::media
