// One sounding of an AudioBuffer. Times are milliseconds after offset.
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
  Ref<app::Event> onComplete = make<app::Event>();  // the last pass is over; on the main thread
  Ref<AudioBuffer> buffer;
  int offset = 0;  // where in the buffer time 0 is
  Ref<_internal::backend::native::NativeAudioSource> __backend;
  PROPERTY_ACCESSORS(double, currentTime);
  PROPERTY_ACCESSORS(double, gain);
  PROPERTY_ACCESSORS(double, length);
  PROPERTY_ACCESSORS(int, loops);  // passes after the first
  PROPERTY_ACCESSORS(double, pitch);
  PROPERTY_ACCESSORS(Ref<math::Vector4>, position);

  void construct(const Ref<AudioBuffer>& buffer = {}, int offset = 0, Null<double> length = {}, int loops = 0);
  void init();  // after a buffer was set by hand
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
