// One playback of an AudioBuffer. Times are in milliseconds, counted from "offset".
//
// How a sound gets from its file to the audio device:
//   1. openfl::utils::Assets creates an AudioBuffer from the file. getSound() decodes the whole file (SoundFile.h);
//      FlxSound::loadEmbedded() calls it, also for a song's tracks. getMusic() opens an Ogg Vorbis file as a stream
//      (VorbisFile), which is decoded while it plays; FlxG.sound.playMusic() calls it, for menu music.
//   2. FlxSound calls openfl::media::Sound::play(), which creates an AudioSource for each playback.
//   3. AudioSource calls NativeAudioSource, which copies the samples to OpenAL (AL.h): all at once, or those of a
//      stream in short blocks.
//   4. OpenAL mixes all playing sources and sends the result to the audio device, which AudioManager has opened.
// The device reports the playback position in steps; PlayClock computes from these reports what is audible now.
#pragma once

#include "lime/app/Event.h"
#include "lime/math/Vector4.h"
#include "lime/media/AudioBuffer.h"

namespace lime::_internal::backend::native {
class NativeAudioSource;
}

namespace lime::media {

class AudioSource : public Object {
 public:
  using Self = AudioSource;
  Ref<app::Event> onComplete = make<app::Event>();  // called on the main thread after the last pass
  Ref<AudioBuffer> buffer;
  int offset = 0;  // position in the buffer where time 0 is, in milliseconds
  Ref<_internal::backend::native::NativeAudioSource> __backend;
  PROPERTY_ACCESSORS(double, currentTime);
  PROPERTY_ACCESSORS(double, gain);
  PROPERTY_ACCESSORS(double, length);
  PROPERTY_ACCESSORS(int, loops);  // number of passes after the current pass
  PROPERTY_ACCESSORS(double, pitch);
  PROPERTY_ACCESSORS(Ref<math::Vector4>, position);  // in space, for panning; the time is currentTime

  void construct(const Ref<AudioBuffer>& buffer = {}, int offset = 0, Null<double> length = {}, int loops = 0);
  void init();  // must be called if "buffer" was set after construction
  virtual void play();
  virtual void pause();
  virtual void stop();
  virtual void dispose();

  virtual double get_currentTime();
  virtual double set_currentTime(double value);
  virtual double get_gain();
  virtual double set_gain(double value);
  virtual double get_length();
  virtual double set_length(double value);
  virtual int get_loops();
  virtual int set_loops(int value);
  virtual double get_pitch();
  virtual double set_pitch(double value);
  virtual Ref<math::Vector4> get_position();
  virtual Ref<math::Vector4> set_position(const Ref<math::Vector4>& value);

 protected:
  ~AudioSource() override;
};

}  // namespace lime::media
