// What plays an AudioSource through OpenAL: a static sound from one shared buffer, a stream from a
// queue of three that a timer keeps full. OpenAL says where a sound is, but never that it is over:
// a timer set for the end looks. What repeats goes on without a gap all the same: a stream has its next pass in the
// queue by then, and a static sound goes round on the device.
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
  // Every source between init and dispose.
  static inline Array<Ref<NativeAudioSource>> initBuffers = Array<Ref<NativeAudioSource>>::make();
  static inline int STREAM_BUFFER_SIZE = 48000;
  static inline int STREAM_NUM_BUFFERS = 3;
  static inline int STREAM_TIMER_FREQUENCY = 100;

  Array<int> buffers;              // of a stream
  Array<double> bufferTimeBlocks;  // seconds at which the queued blocks begin; those of the next pass, behind the end
  bool completed = false;
  int dataLength = 0;
  int format = 0;
  Null<int> handle;
  Null<double> length;  // null: as long as the sound
  int loops = 0;
  Ref<media::AudioSource> parent;
  bool playing = false;
  Ref<math::Vector4> position;
  double samples = 0;  // of one channel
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

  // Milliseconds, counted from the parent's offset.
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

  virtual void refillBuffers(Array<int> buffers = {});
  virtual Ref<Bytes> readVorbisFileBuffer(const Ref<media::vorbis::VorbisFile>& vorbisFile, int length);
  virtual void streamTimer_onRun() { refillBuffers(); }
  virtual void timer_onRun();

  // The loudest sample of what sounds just now, 0 to 1, before any volume. Channel 0 is left.
  HIDDEN double peak(int channel);
  // Goes on where it was, on the device that was opened meanwhile.
  HIDDEN void reopen();
  // Hands a static sound to the device on another thread, where a song would else take the time of several frames
  // from the one in which it starts.
  HIDDEN static void prepare(const Ref<media::AudioBuffer>& buffer);

 protected:
  ~NativeAudioSource() override;

 private:
  void playFrom(double time);
  void seekDevice(double time);
  void scheduleEnd();
  void stopTimers();
  double deviceTime();
  bool repeatsItself();
  void letGoRound();
  void countPass();
  double gain_ = 1;
  double pitch_ = 1;
  double time_ = 0;  // as last told; while nothing plays, where it will go on
  media::PlayClock clock_;
  bool nextPass_ = false;          // the queue of a stream already holds its beginning again
  bool goesRound_ = false;         // on the device, or did so since it began to play
  std::deque<Ref<Bytes>> blocks_;  // of a stream, as they are queued
};

}  // namespace lime::_internal::backend::native
