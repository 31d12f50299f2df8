/*
 * Turns audio buffers into playing channels. The factories wrap a decoded buffer; play() first has
 * prepare() renew the buffer if the device has changed, then connects a new source to it and hands
 * this to a SoundChannel, which owns it from then on.
 */
#include "openfl/media/Sound.h"

#include <algorithm>

#include "lime/_internal/backend/native/NativeAudioSource.h"
#include "lime/media/AudioBuffer.h"
#include "lime/media/AudioSource.h"
#include "lime/media/vorbis/VorbisFile.h"

namespace openfl::media {

using lime::media::AudioBuffer;

Ref<Sound> Sound::fromAudioBuffer(const Ref<AudioBuffer>& buffer) {
  Ref<Sound> sound = make<Sound>();
  sound->__buffer = buffer;
  return sound;
}

Ref<Sound> Sound::fromBytes(const Ref<Bytes>& bytes) {
  const Ref<AudioBuffer> buffer = AudioBuffer::fromBytes(bytes);
  return buffer ? fromAudioBuffer(buffer) : nullptr;
}

Ref<Sound> Sound::fromFile(const String& path) {
  const Ref<AudioBuffer> buffer = AudioBuffer::fromFile(path);
  return buffer ? fromAudioBuffer(buffer) : nullptr;
}

double Sound::get_length() {
  if (!__buffer || __buffer->sampleRate <= 0) return 0;
  double frames = 0;
  // Divides the bytes by the size of a frame: 16-bit stereo has 2 * 16 / 8 = 4 bytes, so 176400
  // bytes are 44100 frames, or 1000 ms at 44100 Hz. The lower limit of 1 prevents a division by
  // zero.
  if (__buffer->data)
    frames =
        static_cast<double>(__buffer->data->length) / std::max(1, __buffer->channels * __buffer->bitsPerSample / 8);
  else if (__buffer->__srcVorbisFile)
    frames = __buffer->__srcVorbisFile->pcmTotal();
  return frames * 1000 / __buffer->sampleRate;
}

void Sound::prepare() {
  if (changeID < deviceChanges) {
    // Recorded first, so each device change renews the buffer once, however often the sound is
    // played.
    changeID = deviceChanges;
    regen();
  }
  lime::_internal::backend::native::NativeAudioSource::prepare(__buffer);
}

void Sound::regen() {
  const Ref<AudioBuffer> old = __buffer;
  if (!old) return;
  // The old buffer isn't disposed here, because the new one goes on using its data.
  __buffer = make<AudioBuffer>();
  __buffer->bitsPerSample = old->bitsPerSample;
  __buffer->channels = old->channels;
  __buffer->data = old->data;
  __buffer->sampleRate = old->sampleRate;
  __buffer->__srcVorbisFile = old->__srcVorbisFile;
}

Ref<SoundChannel> Sound::play(double startTime, int loops, const Ref<SoundTransform>& sndTransform) {
  if (!__buffer || !(__buffer->data || __buffer->__srcVorbisFile) || SoundChannel::active() >= kMaxChannels)
    return nullptr;
  prepare();
  // Each repetition starts at the source's offset, so the offset must be startTime.
  const int start = loops > 0 ? Value(std::max(0.0, startTime)).toInt() : 0;
  Ref<lime::media::AudioSource> source = make<lime::media::AudioSource>(__buffer, start, Null<double>(), loops);
  // With startTime = 1500 and loops = 2, start is 1500 and this is 0. Without loops, start is 0
  // and this seeks to 1500.
  source->currentTime = std::max(0.0, startTime) - start;
  // Made before play(), so that volume, pan and the completion handler are in place when the sound
  // starts.
  Ref<SoundChannel> channel = make<SoundChannel>(source, sndTransform);
  source->play();
  return channel;
}

void Sound::close() {
  // Afterwards play() returns null and the length is 0.
  if (__buffer) __buffer->dispose();
  __buffer = nullptr;
}

}  // namespace openfl::media
