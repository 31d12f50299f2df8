// Plays an AudioSource through OpenAL. A static sound has all its samples in one OpenAL buffer, which its sources
// share. A stream has a queue of three short buffers, which streamTimer refills from the main loop.
//
// OpenAL reports a sound's position, but not its end, so "timer" checks the position at the time when the sound should
// end. A sound that loops as a whole has no gap between two passes: OpenAL itself loops a static sound, and a stream's
// queue already contains the beginning of the next pass (repetition).
#pragma once

#include <deque>

#include "lime/math/Vector4.h"
#include "lime/media/PlayClock.h"
#include "runtime/Bytes.h"
#include "runtime/runtime.h"

namespace lime::media {
class AudioBuffer;
class AudioSource;
namespace vorbis {
class VorbisFile;
}
}  // namespace lime::media
namespace lime::utils {
class Timer;
}

namespace lime::_internal::backend::native {

class NativeAudioSource : public Object {
 public:
  // All sources between init() and dispose(). The list contains no buffers; its name is kept for mods.
  static inline Array<Ref<NativeAudioSource>> initBuffers = Array<Ref<NativeAudioSource>>::make();
  static inline int STREAM_BUFFER_SIZE = 48000;
  static inline int STREAM_NUM_BUFFERS = 3;
  static inline int STREAM_TIMER_FREQUENCY = 100;  // milliseconds between two refills

  Array<int> buffers;              // OpenAL buffers of a stream's queue; null for a static sound
  Array<double> bufferTimeBlocks;  // start of each queued buffer, in seconds; past the sound's end if in the next pass
  bool completed = false;
  int dataLength = 0;
  int format = 0;
  Null<int> handle;
  Null<double> length;  // in milliseconds; null: up to the sound's end
  int loops = 0;
  Ref<media::AudioSource> parent;
  bool playing = false;
  Ref<math::Vector4> position;
  double samples = 0;  // number of samples per channel
  bool stream = false;
  Ref<utils::Timer> streamTimer;
  Ref<utils::Timer> timer;
  int64_t pcmTotal = 0;
  int sampleRate = 0;
  bool disposed = false;

  void construct(const Ref<media::AudioSource>& parent);
  virtual void init();
  virtual void play();
  virtual void pause();
  virtual void stop();
  virtual void dispose();

  // Position in milliseconds, counted from the parent's offset. While the sound plays, setCurrentTime() seeks.
  // Otherwise it sets where play() starts; a sound that has ended starts at 0. play() sets "playing" and then calls
  // setCurrentTime(), which starts the OpenAL source and "timer".
  virtual double getCurrentTime();
  virtual double setCurrentTime(double value);
  virtual double getLength();
  virtual double setLength(double value);
  virtual int getLoops() { return loops; }
  virtual int setLoops(int value);
  virtual double getGain() { return handle ? gain_ : 1; }
  virtual double setGain(double value);
  virtual double getPitch() { return handle ? pitch_ : 1; }
  virtual double setPitch(double value);
  virtual Ref<math::Vector4> getPosition();
  virtual Ref<math::Vector4> setPosition(const Ref<math::Vector4>& value);

  // Decodes the next part of a stream into these OpenAL buffers, and queues the buffers again. If "buffers" is null,
  // uses all buffers that have been played.
  virtual void refillBuffers(Array<int> buffers = {});
  virtual Ref<Bytes> readVorbisFileBuffer(const Ref<media::vorbis::VorbisFile>& vorbisFile, int length);
  virtual void streamTimer_onRun() { refillBuffers(); }
  virtual void timer_onRun();

  // Current peak level, 0 to 1, independent of the volume. Channel 0 is the left one.
  HIDDEN double peak(int channel);
  // Continues at the same position on a new audio device, which must be open already.
  HIDDEN void reopen();
  // Copies a static sound to its OpenAL buffer before it is played. Long sounds are copied on a worker thread, because
  // a song would block the game for several frames.
  HIDDEN static void prepare(const Ref<media::AudioBuffer>& buffer);

 protected:
  ~NativeAudioSource() override;

 private:
  void playFrom(double time);
  void seekDevice(double time);
  void scheduleEnd();
  void stopTimers();
  double deviceTime();
  bool repeatsWithoutGap();
  void updateLooping();
  void countPass();
  double gain_ = 1;
  double pitch_ = 1;
  double time_ = 0;  // last known position; if not playing, where play() starts
  media::PlayClock clock_;
  bool nextPass_ = false;       // a stream's queue already contains the beginning of the next pass
  bool mayHaveLooped_ = false;  // since the last seek, a static sound may have looped: its position then restarted at 0
  std::deque<Ref<Bytes>> blocks_;  // samples of a stream's queue, for peak()
};

}  // namespace lime::_internal::backend::native
