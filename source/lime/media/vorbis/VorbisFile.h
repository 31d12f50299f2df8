// An open Ogg Vorbis file, to be decoded while it plays: see AudioBuffer::fromVorbisFile().
#pragma once

#include <memory>

#include "runtime/Bytes.h"
#include "runtime/runtime.h"

namespace lime::media::vorbis {

class Decoder;

class VorbisInfo : public Object {
 public:
  int bitrateNominal = 0;
  int channels = 0;
  int rate = 0;
};

class VorbisFile : public Object {
 public:
  void construct() {}
  // Both return null if the file can't be opened.
  static Ref<VorbisFile> fromFile(const String& path);
  static Ref<VorbisFile> fromBytes(const Ref<Bytes>& bytes);

  virtual Ref<VorbisInfo> info(int bitstream = -1) const;
  virtual int64_t pcmTotal(int bitstream = -1) const;  // sample frames
  int64_t pcmTell() const;
  double timeTotal(int bitstream = -1) const;  // seconds
  virtual double timeTell() const;
  virtual int timeSeek(double seconds);  // 0 on success
  // Decodes up to "length" bytes into "buffer": 16-bit PCM, little endian. Returns the number of bytes; 0 at the end or
  // on an error.
  virtual int read(const Ref<Bytes>& buffer, int position, int length = 4096);
  void clear();  // closes the file
  HIDDEN const Ref<Bytes>& source() const { return source_; }

 protected:
  ~VorbisFile() override;

 private:
  Ref<Bytes> source_;  // the file's bytes, which the decoder reads
  std::shared_ptr<Decoder> decoder_;
};

}  // namespace lime::media::vorbis
