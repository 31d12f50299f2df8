#pragma once

#include "openfl/events/EventDispatcher.h"
#include "openfl/media/SoundTransform.h"

namespace lime::media {
class AudioSource;
}

namespace openfl::media {

// A sound that is playing. Dispatches Event.SOUND_COMPLETE when it has played to its end.
class SoundChannel : public events::EventDispatcher {
 public:
  using Self = SoundChannel;
  // Audible position in the sound, in milliseconds from its start. Writing it seeks.
  PROPERTY_ACCESSORS(double, position);
  PROPERTY_ACCESSORS(double, pitch);
  // Returns a copy: assign a changed copy to apply it.
  PROPERTY_ACCESSORS(Ref<SoundTransform>, soundTransform);
  Ref<lime::media::AudioSource> __source;  // null once the sound has ended or was stopped
  PROPERTY_READER(bool, __isValid);

  void construct(const Ref<lime::media::AudioSource>& source = nullptr,
                 const Ref<SoundTransform>& soundTransform = nullptr);
  virtual void stop();

  bool get___isValid() const { return static_cast<bool>(__source); }
  virtual double get_position();
  virtual double set_position(double value);
  virtual double get_pitch();
  virtual double set_pitch(double value);
  virtual Ref<SoundTransform> get_soundTransform();
  virtual Ref<SoundTransform> set_soundTransform(const Ref<SoundTransform>& value);

  HIDDEN static int active() { return active_; }

 protected:
  ~SoundChannel() override { release(); }
  void finalize() noexcept override { release(); }

 private:
  void complete();
  void release();
  void apply();
  Ref<SoundTransform> transform_;
  bool counted_ = false;
  static inline int active_ = 0;
};

}  // namespace openfl::media
