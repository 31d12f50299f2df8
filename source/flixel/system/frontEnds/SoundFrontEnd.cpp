/*
 * Plays the music and all other sounds and controls the master volume. The music lives in its own
 * field and the other sounds in a group, so operations on all sounds go through each(), which
 * visits both. Changes of volume or mute state end in volumeChanged(), which refreshes the sounds
 * before it informs the handler and the signal. update() advances the sounds first and then reads
 * the volume keys.
 */
#include "flixel/system/frontEnds/SoundFrontEnd.h"

#include <algorithm>
#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/system/Contain.h"
#include "flixel/system/ui/FlxSoundTray.h"
#include "openfl/media/Sound.h"
#include "openfl/utils/Assets.h"

namespace flixel::system::frontEnds {

using input::keyboard::FlxKey;
using openfl::media::Sound;

void SoundFrontEnd::construct() {
  // The assignment runs set_list(), which replaces null with a new group. The other methods use
  // the list without a null check, so this has to happen before they are called.
  list = nullptr;
  volumeUpKeys = {FlxKey::PLUS, FlxKey::NUMPADPLUS};
  volumeDownKeys = {FlxKey::MINUS, FlxKey::NUMPADMINUS};
  muteKeys = {FlxKey::ZERO, FlxKey::NUMPADZERO};
}

template <class Do>
void SoundFrontEnd::each(Do action) {
  if (Ref<FlxSound> sound = music.value) action(sound);
  // Iterates over a copy, because sounds are removed from the list when they end.
  Array<Ref<FlxBasic>> sounds = list->members.copy();
  for (const Ref<FlxSound>& sound : sounds.as<Ref<FlxSound>>())
    if (sound) action(sound);
}

// Doesn't start playback in spite of its name: it sets volume and group, and the callers call
// play() afterwards.
static void start(const Ref<FlxSound>& sound, double volume, const Ref<FlxSoundGroup>& group) {
  sound->volume = volume;
  sound->group = group;
}

void SoundFrontEnd::playMusic(const Value& embeddedMusic, double volume, bool looped, const Ref<FlxSoundGroup>& group) {
  Ref<FlxSound> next = make<FlxSound>();
  // Streamed if possible: music is long, and decoding all of it first would delay the screen.
  Value source = embeddedMusic;
  if (source.isString() && source.toString().toLowerCase().view().ends_with(".ogg"))
    source = Value(openfl::utils::Assets::getMusic(source.toString()));
  next->loadEmbedded(source, looped);
  start(next, volume, group ? group : defaultMusicGroup);
  // The setter destroys the previous music here, before the new one starts to play.
  music = next;
  next->play();
}

Ref<FlxSound> SoundFrontEnd::load(const Value& embeddedSound, double volume, bool looped,
                                  const Ref<FlxSoundGroup>& group, bool autoDestroy, bool autoPlay, const String& url,
                                  const Function& onComplete, const Function& onLoad) {
  Ref<FlxSound> sound = make<FlxSound>();
  // An embedded sound takes precedence over the URL. With neither, the sound stays without data
  // but is still added to the list and returned.
  if (!embeddedSound.isNull())
    sound->loadEmbedded(embeddedSound, looped, autoDestroy, onComplete);
  else if (url)
    sound->loadStream(url, looped, autoDestroy, onComplete, onLoad);
  start(sound, volume, group ? group : defaultSoundGroup);
  list->add(sound);
  if (autoPlay) sound->play();
  return sound;
}

Ref<FlxSound> SoundFrontEnd::play(const Value& embeddedSound, double volume, bool looped,
                                  const Ref<FlxSoundGroup>& group, bool autoDestroy, const Function& onComplete) {
  Ref<FlxSound> sound = load(embeddedSound, volume, looped, group, autoDestroy, true, nullptr, onComplete);
  // A sound that hasn't started never ends, so nothing else would destroy it.
  if (autoDestroy && !sound->playing) destroySound(sound);
  return sound;
}

Ref<FlxSound> SoundFrontEnd::stream(const String& url, double volume, bool looped, const Ref<FlxSoundGroup>& group,
                                    bool autoDestroy, const Function& onComplete, const Function& onLoad) {
  return load({}, volume, looped, group, autoDestroy, true, url, onComplete, onLoad);
}

Ref<Sound> SoundFrontEnd::cache(const String& embeddedSound) {
  return openfl::utils::Assets::getSound(embeddedSound, true);
}

void SoundFrontEnd::cacheAll() {
  for (const String& id : openfl::utils::Assets::list("SOUND")) cache(id);
}

void SoundFrontEnd::pause() {
  each([](const Ref<FlxSound>& sound) { sound->pause(); });
}

void SoundFrontEnd::resume() {
  each([](const Ref<FlxSound>& sound) { sound->resume(); });
}

void SoundFrontEnd::destroy(bool forceDestroy) {
  each([&](const Ref<FlxSound>& sound) {
    if (forceDestroy || !sound->persist) destroySound(sound);
  });
}

void SoundFrontEnd::destroySound(const Ref<FlxSound>& sound) {
  if (!sound) return;
  // The parameter may refer to music.value itself, which is cleared in the next line. This copy
  // keeps the sound alive until destroy() has run.
  Ref<FlxSound> held = sound;
  // Writes the field directly, because set_music() would destroy the old music as well.
  if (music.value == held) music.value = nullptr;
  list->remove(held, true);
  held->destroy();
}

// The new music is taken out of the list, because update() and each() would otherwise handle it
// twice. Assigning the current music again doesn't destroy it.
Ref<FlxSound> SoundFrontEnd::set_music(const Ref<FlxSound>& value) {
  Ref<FlxSound> old = std::exchange(music.value, value);
  if (value) list->remove(value, true);
  if (old && old != value) old->destroy();
  return value;
}

Ref<group::FlxTypedGroup> SoundFrontEnd::set_list(const Ref<group::FlxTypedGroup>& value) {
  return list.value = value ? value : make<group::FlxTypedGroup>();
}

// Expects the callers to have stored the new volume or mute state already. "heard" is 0 while
// muted, whatever volume is stored.
void SoundFrontEnd::volumeChanged(double heard) {
  each([](const Ref<FlxSound>& sound) { sound->updateTransform(); });
  if (volumeHandler) volumeHandler(heard);
  onVolumeChange->dispatch(heard);
}

bool SoundFrontEnd::set_muted(bool value) {
  muted.value = value;
  volumeChanged(value ? 0 : volume.value);
  return value;
}

// Values outside of the range are clamped, so 1.4 is stored as 1. While muted, the new volume is
// stored but reported as 0, and it is heard once the sound is unmuted.
double SoundFrontEnd::set_volume(double value) {
  volume.value = std::clamp(value, 0.0, 1.0);
  volumeChanged(muted ? 0 : volume.value);
  return volume;
}

void SoundFrontEnd::toggleMuted() {
  muted = !muted;
  showSoundTray(true);
}

void SoundFrontEnd::changeVolume(double amount) {
  muted = false;
  // Rounded to whole percents, because ten steps of 0.1 don't add up to exactly 1.
  volume = std::round((volume + amount) * 100) / 100;
  showSoundTray(amount > 0);
}

void SoundFrontEnd::showSoundTray(bool up) {
  if (soundTrayEnabled && FlxG::game && FlxG::game->soundTray) FlxG::game->soundTray->show(up);
}

void SoundFrontEnd::update(double elapsed) {
  if (Ref<FlxSound> playing = music.value; playing && playing->active)
    contain(playing, "update", [&] { playing->update(elapsed); });
  if (list && list->active) list->update(elapsed);
  if (!keysAllowed || !FlxG::keys) return;
  // With Ctrl, the volume keys are part of a shortcut, so they are ignored until all keys are released.
  ignoresHeld_ =
      (ignoresHeld_ || FlxG::keys->pressed->CONTROL) && (FlxG::keys->pressed->ANY || FlxG::keys->justReleased->ANY);
  // The flag also holds in the frame in which the last key is released, because justReleased is
  // checked too. Without that, releasing Ctrl and Plus together would still change the volume.
  if (ignoresHeld_) return;
  if (FlxG::keys->anyJustReleased(muteKeys))
    toggleMuted();
  else if (FlxG::keys->anyJustReleased(volumeUpKeys))
    changeVolume(0.1);
  else if (FlxG::keys->anyJustReleased(volumeDownKeys))
    changeVolume(-0.1);
}

void SoundFrontEnd::onFocus() {
  each([](const Ref<FlxSound>& sound) { sound->onFocus(); });
}

void SoundFrontEnd::onFocusLost() {
  each([](const Ref<FlxSound>& sound) { sound->onFocusLost(); });
}

}  // namespace flixel::system::frontEnds
