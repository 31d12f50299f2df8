// Decodes an Ogg Vorbis file in memory with libvorbisfile. Only one thread at a time may use a decoder.
#pragma once

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>

namespace lime::media::vorbis {

class Decoder {
 public:
  explicit Decoder(std::string_view bytes);
  // Opens the same file again, for another thread. Reads from the memory of "first", which must therefore live longer.
  Decoder(const Decoder& first);
  ~Decoder() {
    if (open_) ov_clear(&file_);
  }

  bool isOpen() const { return open_; }
  bool isOneStream() { return ov_streams(&file_) == 1; }
  const vorbis_info* info(int stream = -1) { return ov_info(&file_, stream); }

  int64_t total(int stream = -1) { return ov_pcm_total(&file_, stream) - framesBeforeStart_; }  // sample frames
  int64_t tell() { return ov_pcm_tell(&file_) - framesBeforeStart_; }
  int seek(int64_t frame) { return sought(ov_pcm_seek, frame + framesBeforeStart_); }              // 0 on success
  double timeTotal(int stream = -1) { return ov_time_total(&file_, stream) - timeBeforeStart(); }  // seconds
  double timeTell() { return ov_time_tell(&file_) - timeBeforeStart(); }
  int timeSeek(double seconds) { return sought(ov_time_seek, seconds + timeBeforeStart()); }
  // Decodes "size" bytes and returns how many it got: fewer at the end or after an error. Skips damaged parts.
  size_t read(uint8_t* to, size_t size);

 private:
  void open();
  bool correctPagePositions();
  double timeBeforeStart() {
    return framesBeforeStart_ ? static_cast<double>(framesBeforeStart_) / static_cast<double>(info()->rate) : 0;
  }
  template <class Seek, class Place>
  int sought(Seek seek, Place place) {
    const int result = broken_ ? OV_EBADLINK : seek(&file_, place);
    broken_ = result == OV_EBADLINK;
    return result;
  }

  OggVorbis_File file_;
  std::string_view bytes_;
  std::string corrected_;
  int64_t framesBeforeStart_ = 0;  // sample frames before position 0, which the decoder needs but which aren't played
  size_t at_ = 0;
  bool open_ = false;
  // Set if the file's decoding tables are invalid. libvorbisfile reports that only at the first attempt to decode, and
  // would crash at the second attempt.
  bool broken_ = false;
};

}  // namespace lime::media::vorbis
