// The sound of a file: decoded samples, or an open decoder to stream from.
#pragma once

#include "runtime/Bytes.h"
#include "runtime/runtime.h"

namespace lime::media::vorbis {
class VorbisFile;
}

namespace lime::media {

class AudioBuffer : public Object {
 public:
  int bitsPerSample = 16;
  int channels = 0;
  Ref<Bytes> data;  // signed 16 bit little endian; null when streaming
  int sampleRate = 0;
  Null<int> __srcBuffer;  // the one OpenAL buffer that all sources of this sound share
  Ref<vorbis::VorbisFile> __srcVorbisFile;

  void construct() {}
  // Ogg Vorbis or WAV. Null, with one line in the log that begins with the name, for anything else.
  static Ref<AudioBuffer> fromBytes(const Ref<Bytes>& bytes, const String& name = "Sound from memory");
  static Ref<AudioBuffer> fromFile(const String& path);
  // For long pieces: decoded while it plays, by one source at a time.
  static Ref<AudioBuffer> fromVorbisFile(const Ref<vorbis::VorbisFile>& file);
  // With all samples at hand: this one, or for a stream a new one.
  HIDDEN Ref<AudioBuffer> decoded();
  void dispose();

 protected:
  ~AudioBuffer() override;
};

}  // namespace lime::media
