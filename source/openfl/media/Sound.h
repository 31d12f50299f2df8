#pragma once

#include "openfl/media/SoundChannel.h"

class Bytes;

namespace lime::media {
class AudioBuffer;
}

namespace openfl::media {

// A sound that can be played, also several times at once. One without data is silent and harmless.
class Sound : public events::EventDispatcher {
 public:
  using Self = Sound;
  static constexpr int kMaxChannels = 32;

  Ref<lime::media::AudioBuffer> __buffer;
  // The audio device that the buffer was made for: see deviceChanges.
  int changeID = 0;
  PROPERTY_READER(double, length);  // in milliseconds

  void construct() {}
  static Ref<Sound> fromAudioBuffer(const Ref<lime::media::AudioBuffer>& buffer);
  // These two are null when it can't be read.
  static Ref<Sound> fromBytes(const Ref<Bytes>& bytes);
  static Ref<Sound> fromFile(const String& path);

  // From so many milliseconds on, then "loops" times from there again. Null when there is nothing to
  // play or enough is playing already.
  virtual Ref<SoundChannel> play(double startTime = 0, int loops = 0,
                                 const Ref<SoundTransform>& sndTransform = nullptr);
  virtual void close();
  virtual double get_length();
  HIDDEN void prepare();  // ahead of a long one: spares the frame in which it starts the copying
  // A new buffer over the same sound: the old one belongs to a device that is gone.
  void regen();

  // Counts the audio devices that were lost. Whatever reopens the device counts it up.
  HIDDEN static inline int deviceChanges = 0;
};

}  // namespace openfl::media
