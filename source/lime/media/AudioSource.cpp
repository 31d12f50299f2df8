/*
 * Passes each playback call on to a NativeAudioSource, which keeps length and loops, while the
 * buffer and the offset stay here. construct() has to run first, because it creates the backend
 * that the other methods use.
 */
#include "lime/media/AudioSource.h"

#include "lime/_internal/backend/native/NativeAudioSource.h"

namespace lime::media {

AudioSource::~AudioSource() = default;

void AudioSource::construct(const Ref<AudioBuffer>& sound, int start, Null<double> length, int loops) {
  buffer = sound;
  offset = start;
  __backend = make<_internal::backend::native::NativeAudioSource>(this);
  // Length and loops go straight into the backend's fields, so they are set before init() runs.
  // This also lets a null length stay null, which set_length() couldn't pass on because it takes a
  // plain double.
  __backend->length = length;
  __backend->loops = loops;
  if (buffer) init();
}

void AudioSource::init() { __backend->init(); }
void AudioSource::play() { __backend->play(); }
void AudioSource::pause() { __backend->pause(); }
void AudioSource::stop() { __backend->stop(); }
void AudioSource::dispose() { __backend->dispose(); }

double AudioSource::get_currentTime() { return __backend->getCurrentTime(); }
// The setters return what the backend returns, which isn't necessarily "value".
double AudioSource::set_currentTime(double value) { return __backend->setCurrentTime(value); }
double AudioSource::get_gain() { return __backend->getGain(); }
double AudioSource::set_gain(double value) { return __backend->setGain(value); }
double AudioSource::get_length() { return __backend->getLength(); }
double AudioSource::set_length(double value) { return __backend->setLength(value); }
int AudioSource::get_loops() { return __backend->getLoops(); }
int AudioSource::set_loops(int value) { return __backend->setLoops(value); }
double AudioSource::get_pitch() { return __backend->getPitch(); }
double AudioSource::set_pitch(double value) { return __backend->setPitch(value); }
Ref<math::Vector4> AudioSource::get_position() { return __backend->getPosition(); }
Ref<math::Vector4> AudioSource::set_position(const Ref<math::Vector4>& value) { return __backend->setPosition(value); }

}  // namespace lime::media
