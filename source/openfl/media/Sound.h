#pragma once

#include "openfl/media/SoundChannel.h"

class Bytes;

namespace lime::media {
class AudioBuffer;
}

namespace openfl::media {

// Sound that can be played, also several times at once. Without data it is silent.
class Sound : public events::EventDispatcher {
 public:
  using Self = Sound;
  static constexpr int kMaxChannels = 32;

  Ref<lime::media::AudioBuffer> __buffer;
  // Value of deviceChanges when prepare() last checked the buffer. If deviceChanges has increased since, the buffer
  // belongs to a lost audio device, and prepare() replaces it.
  int changeID = 0;
  PROPERTY_READER(double, length);  // in milliseconds

  void construct() {}
  static Ref<Sound> fromAudioBuffer(const Ref<lime::media::AudioBuffer>& buffer);
  // Both return null if the sound can't be read.
  static Ref<Sound> fromBytes(const Ref<Bytes>& bytes);
  static Ref<Sound> fromFile(const String& path);

  // Plays the part from startTime (in milliseconds) to the end, and then repeats this part "loops" times. Null if there
  // is no data, or if kMaxChannels sounds are playing.
  virtual Ref<SoundChannel> play(double startTime = 0, int loops = 0,
                                 const Ref<SoundTransform>& sndTransform = nullptr);
  virtual void close();
  virtual double get_length();
  HIDDEN void prepare();  // copies the sound to the audio device in advance, so that play() doesn't delay a frame
  // Replaces the buffer by a new one with the same data, because the old one belongs to a lost audio device.
  void regen();

  // Incremented by AudioSwitchFix when it has reopened the audio device. When AudioManager replaces the device, this
  // isn't necessary: AL::isBuffer() is then false for old buffers.
  HIDDEN static inline int deviceChanges = 0;
};

}  // namespace openfl::media
