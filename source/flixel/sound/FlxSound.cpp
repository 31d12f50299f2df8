/*
 * Plays one sound at a time through a channel and keeps its volume, pan, pitch and position across
 * pauses and loops. The load methods set the sound data, play() and resume() get a channel from
 * startSound(), and cleanup() releases it; the sound counts as playing exactly while it has a
 * channel. The position then comes from the channel, and from _time otherwise. Volume factors are
 * combined in getActualVolume() and reach the channel through updateTransform(). update() has to
 * run each frame for distance effects, an end time and gapless loops.
 */
#include "flixel/sound/FlxSound.h"

#include <cmath>
#include <utility>

#include "flixel/FlxG.h"
#include "flixel/FlxObject.h"
#include "flixel/sound/FlxSoundGroup.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/tweens/misc/NumTween.h"
#include "lime/_internal/backend/native/NativeAudioSource.h"
#include "lime/media/AudioSource.h"
#include "openfl/media/Sound.h"
#include "openfl/utils/Assets.h"
#include "runtime/Bytes.h"

namespace flixel::sound {

using openfl::events::Event;
using openfl::media::Sound;
using openfl::media::SoundTransform;
using tweens::FlxTween;

void FlxSound::construct() {
  FlxBasic::construct();
  _transform = make<SoundTransform>();
}

void FlxSound::reset() {
  destroy();
  x.value = y.value = pan.value = 0;
  volume.value = pitch.value = 1;
  // destroy() has just cleared both flags, and play() ignores a sound that doesn't exist.
  exists = alive = true;
  persist = autoDestroy = looped = _paused = false;
  _time = loopTime = 0;
  endTime = {};
  proximityVolume_ = 1;
  _transform = make<SoundTransform>();
}

void FlxSound::destroy() {
  // The argument must be false here: with true, cleanup() would ask for the destruction again.
  cleanup(false);
  if (FlxG::sound && FlxG::sound->music.value == this) FlxG::sound->music.value = nullptr;
  group = nullptr;
  // A fade that went on would keep setting the volume of a destroyed sound.
  if (fadeTween) fadeTween->cancel();
  fadeTween = nullptr;
  target_ = nullptr;
  _sound = nullptr;
  onComplete = nullptr;
  exists = alive = false;
  FlxBasic::destroy();
}

void FlxSound::kill() {
  FlxBasic::kill();
  cleanup(false);
}

Ref<FlxSound> FlxSound::loadEmbedded(const Value& embeddedSound, bool looped, bool autoDestroy,
                                     const Function& onComplete) {
  // Releases the channel of the previous sound before its data is replaced.
  cleanup(false);
  if (embeddedSound.isString())
    _sound = openfl::utils::Assets::getSound(embeddedSound.toString());
  else if (auto bytes = embeddedSound.to<Ref<Bytes>>())
    _sound = Sound::fromBytes(bytes);
  else
    _sound = embeddedSound.to<Ref<Sound>>();
  this->looped = looped;
  this->autoDestroy = autoDestroy;
  this->onComplete = onComplete;
  endTime = {};
  // Makes a sound that was destroyed earlier playable again.
  exists = true;
  updateTransform();
  return this;
}

Ref<FlxSound> FlxSound::loadStream(const String& soundUrl, bool looped, bool autoDestroy, const Function& onComplete,
                                   const Function& onLoad) {
  loadEmbedded(Value(Sound::fromFile(soundUrl)), looped, autoDestroy, onComplete);
  // "onLoad" runs before this method returns, and not at all if there is no sound.
  if (_sound && onLoad) onLoad();
  return this;
}

Ref<FlxSound> FlxSound::loadByteArray(const Value& bytes, bool looped, bool autoDestroy, const Function& onComplete) {
  return loadEmbedded(bytes, looped, autoDestroy, onComplete);
}

Ref<FlxSound> FlxSound::proximity(double x, double y, const Ref<FlxObject>& targetObject, double radius, bool pan) {
  setPosition(x, y);
  target_ = targetObject;
  radius_ = radius;
  proximityPan_ = pan;
  return this;
}

Ref<FlxSound> FlxSound::play(bool forceRestart, double startTime, Null<double> endTime) {
  if (!exists) return this;
  if (forceRestart)
    cleanup(false);
  else if (get_playing())
    return this;
  this->endTime = endTime;
  // A paused sound goes on where it was and ignores "startTime". Paused at 3000, play(false, 500)
  // continues at 3000, while play(true, 500) starts at 500, because cleanup() has cleared the
  // pause.
  startSound(_paused ? _time : startTime);
  return this;
}

Ref<FlxSound> FlxSound::resume() {
  if (_paused) startSound(_time);
  return this;
}

Ref<FlxSound> FlxSound::pause() {
  if (!get_playing()) return this;
  // The position must be read before cleanup() drops the channel. The second argument there keeps
  // _time and _paused, which resume() needs.
  _time = _channel->position;
  _paused = true;
  cleanup(false, false);
  return this;
}

Ref<FlxSound> FlxSound::stop() {
  cleanup(autoDestroy);
  return this;
}

void FlxSound::cleanup(bool destroySound, bool resetPosition) {
  if (_channel) {
    // The listener goes first, so that stopped() can't be called for a channel that is released on
    // purpose.
    _channel->removeEventListener(Event::SOUND_COMPLETE, Function(this, &FlxSound::stopped));
    _channel->stop();
    _channel = nullptr;
    active = false;
  }
  if (resetPosition) {
    _time = 0;
    _paused = false;
  }
  // The sound front end does the destruction if there is one; otherwise the sound destroys itself.
  if (destroySound && FlxG::sound)
    FlxG::sound->destroySound(this);
  else if (destroySound)
    destroy();
}

void FlxSound::startSound(double startTime) {
  if (!_sound) return;
  _time = startTime;
  _paused = false;
  // Brings the volume and pan up to date before the channel starts with them.
  updateTransform();
  _channel = _sound->play(startTime, 0, _transform);
  if (!_channel) return;  // too many sounds are playing
  _channel->pitch = pitch.value;
  _channel->addEventListener(Event::SOUND_COMPLETE, Function(this, &FlxSound::stopped));
  active = true;
  // The new channel has no loops set yet, so update() must not take its low count for a finished
  // pass.
  channelRepeats_ = false;
}

void FlxSound::stopped(Event*) {
  // cleanup() may destroy this sound, which also clears onComplete. The reference keeps the object
  // alive and the copy keeps the callback, which runs last and so may start the sound again.
  Ref<FlxSound> self(this);
  Function done = onComplete;
  if (looped) {
    cleanup(false);
    startSound(loopTime);
  } else {
    cleanup(autoDestroy);
  }
  if (done) done();
}

void FlxSound::update(double) {
  if (!get_playing()) return;
  // Gapless looping: the audio source loops by itself. Its member "loops" counts the remaining loops. Each frame sets
  // "loops" to 2, not 1: otherwise a short sound would stop if the next frame is late. If "loops" is below 2, a new
  // loop has begun since the previous frame.
  constexpr int kPasses = 2;
  const Ref<lime::media::AudioSource> source = _channel->__source;
  // Stores the new flag and tests the old one. Without the old flag, a loop count of 0 on a fresh
  // channel would look like a repeat. Only a full repeat can be gapless; with a loopTime or an
  // endTime, stopped() restarts the sound instead.
  const bool hasRepeated =
      std::exchange(channelRepeats_, looped && loopTime == 0 && !endTime) && source->loops < kPasses;
  // With 0, a sound whose "looped" was switched off ends after the current pass.
  source->loops = channelRepeats_ ? kPasses : 0;
  _time = _channel->position;
  if (target_) {
    double dx = x - target_->x, distance = std::hypot(dx, y - target_->y);
    // Falls off linearly and is 0 from the radius on. With a radius of 200, a sound 50 to the
    // right of the target gets volume 0.75 and pan 0.25.
    proximityVolume_ = radius_ > 0 ? std::fmax(0, 1 - distance / radius_) : 1;
    if (proximityPan_ && radius_ > 0) pan.value = std::clamp(dx / radius_, -1.0, 1.0);
    updateTransform();
  }
  // stopped() calls onComplete itself, so the second branch must not run as well.
  if (endTime && _time >= *endTime)
    stopped();
  else if (hasRepeated && onComplete)
    onComplete();
}

double FlxSound::getActualVolume() {
  // The factors multiply: volume 0.5, proximity 0.5, group 0.8 and global volume 1 give 0.2.
  // Muting makes the product 0 but leaves the stored volume alone.
  double heard = volume * proximityVolume_;
  if (group.value) heard *= group.value->getVolume();
  if (FlxG::sound) heard *= FlxG::sound->muted ? 0 : FlxG::sound->volume.value;
  return heard;
}

void FlxSound::updateTransform() {
  _transform->volume = getActualVolume();
  _transform->pan = pan;
  if (_channel) _channel->soundTransform = _transform;
}

static void fade(const Ref<FlxSound>& sound, double duration, double from, double to, bool stops,
                 const Function& onComplete) {
  // Two running fades would both set the volume.
  if (sound->fadeTween) sound->fadeTween->cancel();
  Function end = [sound, stops, onComplete](Ref<FlxTween> tween) {
    // Cleared before stop(), which may destroy the sound and would then cancel the finished tween.
    // The comparison spares a newer fade.
    if (sound->fadeTween == tween) sound->fadeTween = nullptr;
    if (stops) sound->stop();
    if (onComplete) onComplete(tween);
  };
  sound->fadeTween = FlxTween::num(from, to, duration, {{"onComplete", end}}, Function(sound, &FlxSound::set_volume));
}

Ref<FlxSound> FlxSound::fadeIn(double duration, double from, double to, const Function& onComplete) {
  if (!get_playing()) play();
  volume = from;
  fade(this, duration, from, to, false, onComplete);
  return this;
}

Ref<FlxSound> FlxSound::fadeOut(double duration, double to, const Function& onComplete) {
  // A fade to 0 also stops the sound, and thereby destroys it if autoDestroy is set.
  fade(this, duration, volume, to, to <= 0, onComplete);
  return this;
}

void FlxSound::setPosition(double x, double y) {
  this->x = x;
  this->y = y;
}

double FlxSound::set_volume(double value) {
  volume.value = std::clamp(value, 0.0, 1.0);
  updateTransform();
  return volume;
}

double FlxSound::set_pan(double value) {
  pan.value = std::clamp(value, -1.0, 1.0);
  updateTransform();
  return pan;
}

double FlxSound::set_pitch(double value) {
  // Without a channel the value is only stored; startSound() applies it to the next one.
  if (_channel) _channel->pitch = value;
  return pitch.value = value;
}

double FlxSound::get_time() { return get_playing() ? _channel->position.get() : _time; }

double FlxSound::set_time(double value) {
  if (get_playing()) _channel->position = value;
  // Moves the point where a paused sound resumes. A stopped sound isn't affected, as play() then
  // uses its own start time.
  return _time = value;
}

double FlxSound::get_length() { return _sound ? _sound->length.get() : 0; }
bool FlxSound::get_playing() { return static_cast<bool>(_channel); }

static double peakOf(const Ref<openfl::media::SoundChannel>& channel, int side) {
  const auto source = channel ? channel->__source : nullptr;
  return source && source->__backend ? source->__backend->peak(side) : 0;
}
double FlxSound::get_amplitudeLeft() { return peakOf(_channel, 0); }
double FlxSound::get_amplitudeRight() { return peakOf(_channel, 1); }

Ref<FlxSoundGroup> FlxSound::set_group(const Ref<FlxSoundGroup>& value) {
  if (group.value == value) return value;
  // The new group is stored before the old and new groups are told, so a nested call with the same
  // value returns at once.
  Ref<FlxSoundGroup> old = std::exchange(group.value, value);
  if (old) old->remove(this);
  if (value) value->add(this);
  updateTransform();
  return value;
}

void FlxSound::onFocus() {
  // Clears the flag while reading it. A sound that was already paused when the focus was lost
  // stays paused.
  if (std::exchange(resumeOnFocus_, false)) resume();
}

void FlxSound::onFocusLost() {
  // Must be read before pause(), after which the sound no longer counts as playing.
  resumeOnFocus_ = get_playing();
  pause();
}

String FlxSound::toString() {
  return "FlxSound(playing: " + Value(get_playing()).toString() + ", time: " + Value(get_time()).toString() +
         ", length: " + Value(get_length()).toString() + ", volume: " + Value(volume).toString() + ")";
}

}  // namespace flixel::sound
