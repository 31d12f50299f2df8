// The sound of a file: decoded samples, or an open decoder to stream from.
// AudioSource.h explains how it gets to the audio device.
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
  Ref<Bytes> data;  // 16-bit PCM, little endian; null when streaming
  int sampleRate = 0;
  Null<int> __srcBuffer;                    // handle of OpenAL's copy of "data", which all sources share
  Ref<vorbis::VorbisFile> __srcVorbisFile;  // decoder to stream from; null if "data" has the samples

  void construct() {}
  // Both decode a whole Ogg Vorbis or WAV file. If that fails, they log one line, which begins with the name, and
  // return null.
  static Ref<AudioBuffer> fromBytes(const Ref<Bytes>& bytes, const String& name = "Sound from memory");
  static Ref<AudioBuffer> fromFile(const String& path);
  // Streams a file: decodes it while it plays. For menu music and videos; the tracks of a played song are decoded
  // completely. Only one source at a time can play the buffer, because there is only one decoder.
  static Ref<AudioBuffer> fromVorbisFile(const Ref<vorbis::VorbisFile>& file);
  // Returns a buffer with all samples: this one, or for a stream a new one. If decoding fails, returns the stream.
  HIDDEN Ref<AudioBuffer> decoded();
  void dispose();

 protected:
  ~AudioBuffer() override;
};

}  // namespace lime::media
