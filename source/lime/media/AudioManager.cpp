#include "lime/media/AudioManager.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <mutex>
#include <thread>

#include "lime/_internal/backend/native/NativeAudioSource.h"
#include "lime/app/MainThread.h"
#include "lime/system/System.h"
#include "lime/utils/Log.h"

namespace lime::media {
namespace {

using _internal::backend::native::NativeAudioSource;
using system::System;

ALCdevice* device = nullptr;
ALCcontext* context = nullptr;
int generation = 0;

// Songs are timed by what the device takes, so a machine without one gets a device that takes sound in
// real time and lets nobody hear it. Every few seconds we look whether there is a real one.
constexpr int kSilentRate = 44100;
std::jthread silence;
double nextLook = 0;
bool looking = false;

void takeSound(std::stop_token stop, ALCdevice* from) {
  using namespace std::chrono;
  constexpr int kStep = kSilentRate / 100;
  int16_t unheard[kStep * 2];
  for (auto next = steady_clock::now(); !stop.stop_requested(); std::this_thread::sleep_until(next)) {
    alcRenderSamplesSOFT(from, unheard, kStep);
    next = std::max(next + 10ms, steady_clock::now() - 100ms);  // a computer that slept has nothing to catch up
  }
}

// The libraries below us report a missing sound card in a dozen lines; one of ours is enough.
void ignore(const char*, int, const char*, int, const char*, ...) {}
void quieten() {
  setenv("ALSOFT_LOGLEVEL", "0", 0);
  void* alsa = dlopen("libasound.so.2", RTLD_LAZY);
  void* setHandler = alsa ? dlsym(alsa, "snd_lib_error_set_handler") : nullptr;
  if (setHandler) reinterpret_cast<int (*)(decltype(&ignore))>(setHandler)(ignore);
}

void start(ALCdevice* real) {
  const ALCint silent[] = {ALC_FREQUENCY, kSilentRate, ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT,
                           ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT, 0};
  device = real ? real : alcLoopbackOpenDeviceSOFT(nullptr);
  context = device ? alcCreateContext(device, real ? nullptr : silent) : nullptr;
  if (!context || !alcMakeContextCurrent(context)) {
    AudioManager::shutdown();
    return;
  }
  ++generation;
  if (!real) silence = std::jthread(takeSound, device);
}

bool needsDevice() { return device && (silence.joinable() || !AudioManager::isConnected()); }

// With all that plays.
void moveTo(ALCdevice* real) {
  looking = false;
  nextLook = System::seconds() + 5;
  if (!needsDevice()) {
    if (real) alcCloseDevice(real);
    return;
  }
  if (!real && silence.joinable()) return;
  AudioManager::shutdown();
  start(real);
  if (NativeAudioSource::initBuffers)
    for (const Ref<NativeAudioSource>& source : NativeAudioSource::initBuffers.copy()) source->reopen();
}

}  // namespace

void AudioManager::init() {
  if (device) return;
  static std::once_flag once;
  std::call_once(once, quieten);
  ALCdevice* real = alcOpenDevice(nullptr);
  if (!real) utils::Log::warn("No sound device: playing in silence", "lime.media.AudioManager");
  start(real);
}

void AudioManager::shutdown() {
  silence = {};  // ends and waits
  alcMakeContextCurrent(nullptr);
  if (context) alcDestroyContext(std::exchange(context, nullptr));
  if (device) alcCloseDevice(std::exchange(device, nullptr));
}

bool AudioManager::isOpen() noexcept { return device != nullptr; }

int AudioManager::era() noexcept { return device ? generation : 0; }

bool AudioManager::isConnected() noexcept {
  ALCint connected = 1;
  if (device && alcIsExtensionPresent(device, "ALC_EXT_disconnect"))
    alcGetIntegerv(device, ALC_CONNECTED, 1, &connected);
  return connected;
}

void AudioManager::follow() {
  if (looking || !needsDevice() || System::seconds() < nextLook) return;
  looking = true;
  app::inBackground([] { return alcOpenDevice(nullptr); }, moveTo);  // may take longer than a frame
}

}  // namespace lime::media
