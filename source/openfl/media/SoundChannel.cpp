/*
 * Controls one audio source from its start to its end, and counts the live channels for the limit
 * in Sound::play(). Stopping, completion, finalization and destruction all go through release(),
 * which may therefore run repeatedly.
 */
#include "openfl/media/SoundChannel.h"

#include <algorithm>
#include <cmath>

#include "lime/media/AudioSource.h"

namespace openfl::media {

using events::Event;

void SoundChannel::construct(const Ref<lime::media::AudioSource>& source, const Ref<SoundTransform>& soundTransform) {
  __source = source;
  // Cloned, so that later changes to the caller's object take effect only when it is assigned
  // again.
  transform_ = soundTransform ? soundTransform->clone() : make<SoundTransform>();
  if (!source) return;
  counted_ = true;
  ++active_;
  apply();
  source->onComplete->add(Function(this, &SoundChannel::complete));
}

void SoundChannel::release() {
  // Resetting the flag while reading it makes each channel leave the count once at most.
  if (std::exchange(counted_, false)) --active_;
  const Ref<lime::media::AudioSource> source = std::exchange(__source, nullptr);
  if (!source) return;
  source->onComplete->removeAll();
  source->dispose();
}

void SoundChannel::stop() { release(); }

void SoundChannel::complete() {
  // Comes before the event, so a listener can start the next sound even if the limit had been
  // reached.
  release();
  dispatchEvent(make<Event>(Event::SOUND_COMPLETE));
}

void SoundChannel::apply() {
  if (!__source) return;
  // Only the gain is limited: a volume of 2 plays as 1, but soundTransform still reports 2.
  __source->gain = std::clamp(transform_->volume, 0.0, 1.0);
  // Places the sound on a circle around the listener, so that a sound at the side is as loud as a sound in front.
  const double pan = std::clamp(transform_->pan, -1.0, 1.0);
  // A pan of 0.6 gives z = -0.8, at distance 1. The clamp above keeps the root's argument from
  // going negative.
  __source->position = make<lime::math::Vector4>(pan, 0.0, -std::sqrt(1 - pan * pan));
}

// The source counts from its offset: offset 1500 and currentTime 200 mean position 1700. Seeking
// to before the offset therefore ends up at the offset.
double SoundChannel::get_position() { return __source ? __source->currentTime + __source->offset : 0; }
double SoundChannel::set_position(double value) {
  if (__source) __source->currentTime = std::max(0.0, value - __source->offset);
  return value;
}

double SoundChannel::get_pitch() { return __source ? __source->pitch.get() : 1; }
double SoundChannel::set_pitch(double value) {
  if (__source) __source->pitch = value;
  return value;
}

Ref<SoundTransform> SoundChannel::get_soundTransform() { return transform_->clone(); }
Ref<SoundTransform> SoundChannel::set_soundTransform(const Ref<SoundTransform>& value) {
  if (value) {
    transform_ = value->clone();
    apply();
  }
  return value;
}

}  // namespace openfl::media
