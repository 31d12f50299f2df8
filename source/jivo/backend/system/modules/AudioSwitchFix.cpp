#include "jivo/backend/system/modules/AudioSwitchFix.h"

#include "flixel/FlxG.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/backend/system/Main.h"
#include "jivo/backend/utils/NativeAPI.h"
#include "lime/_internal/backend/native/NativeAudioSource.h"
#include "lime/media/AudioManager.h"
#include "openfl/media/Sound.h"

namespace jivo::backend::system::modules {

using flixel::FlxG;
using flixel::sound::FlxSound;
using lime::_internal::backend::native::NativeAudioSource;
using lime::media::AudioManager;

void AudioSwitchFix::init() {
  utils::NativeAPI::registerAudio();
  FlxG::signals->preStateCreate->add(onStateSwitch);
}

void AudioSwitchFix::onStateSwitch(const Value&) {
  if (!Main::audioDisconnected) return;
  Main::audioDisconnected = false;  // reset first, or a device that is lost during the code below would go unnoticed
  std::vector<Ref<FlxSound>> playing;
  for (const Ref<FlxSound>& sound : FlxG::sound->list->members.copy().as<Ref<FlxSound>>()) {
    if (!sound || !sound->playing) continue;
    sound->pause();  // not stop(), which may destroy it
    playing.push_back(sound);
  }
  if (Ref<FlxSound> music = FlxG::sound->music) music->stop();
  AudioManager::shutdown();
  AudioManager::init();
  openfl::media::Sound::deviceChanges = ++Main::changeID;
  // Reopens all audio sources, even sources that scripts play directly, which FlxG::sound doesn't know.
  for (const Ref<NativeAudioSource>& source : NativeAudioSource::initBuffers.copy()) source->reopen();
  for (const Ref<FlxSound>& sound : playing) sound->resume();
}

}  // namespace jivo::backend::system::modules
