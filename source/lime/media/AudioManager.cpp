#include "lime/media/AudioManager.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include "lime/_internal/backend/native/NativeAudioSource.h"
#include "lime/utils/Log.h"

namespace lime::media {
namespace {

using _internal::backend::native::NativeAudioSource;

ALCdevice* device = nullptr;
ALCcontext* context = nullptr;
int generation = 0;

bool lost = false;  // unplugged, and no other one found yet

bool open() {
  device = alcOpenDevice(nullptr);
  context = device ? alcCreateContext(device, nullptr) : nullptr;
  if (!context || !alcMakeContextCurrent(context)) {
    AudioManager::shutdown();
    return false;
  }
  ++generation;
  return true;
}

}  // namespace

void AudioManager::init() {
  if (!device && !open()) utils::Log::warn("No sound device", "lime.media.AudioManager");
}

void AudioManager::shutdown() {
  lost = false;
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
  return connected && !lost;
}

void AudioManager::follow() {
  if (isConnected()) return;
  shutdown();
  lost = !open();
  if (!lost && NativeAudioSource::initBuffers)
    for (const Ref<NativeAudioSource>& source : NativeAudioSource::initBuffers.copy()) source->reopen();
}

}  // namespace lime::media
