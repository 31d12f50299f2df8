// libvorbisfile over a file in memory. Belongs to one thread at a time.
#pragma once

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <string_view>

namespace lime::media::vorbis {

class Decoder {
 public:
  explicit Decoder(std::string_view bytes) : data_(bytes.data()), size_(bytes.size()) {
    ov_callbacks callbacks{
        [](void* to, size_t unit, size_t count, void* self) {
          auto* me = static_cast<Decoder*>(self);
          size_t bytes = std::min(unit * count, me->size_ - me->at_);
          if (bytes) std::memcpy(to, me->data_ + me->at_, bytes);
          me->at_ += bytes;
          return unit ? bytes / unit : 0;
        },
        [](void* self, ogg_int64_t offset, int whence) {
          auto* me = static_cast<Decoder*>(self);
          auto base = static_cast<int64_t>(whence == SEEK_SET ? 0 : whence == SEEK_CUR ? me->at_ : me->size_);
          if (base + offset < 0 || base + offset > static_cast<int64_t>(me->size_)) return -1;
          me->at_ = static_cast<size_t>(base + offset);
          return 0;
        },
        nullptr, [](void* self) { return static_cast<long>(static_cast<Decoder*>(self)->at_); }};
    open_ = ov_open_callbacks(this, &file, nullptr, 0, callbacks) == 0;
  }
  ~Decoder() {
    if (open_) ov_clear(&file);
  }
  Decoder(const Decoder&) = delete;

  bool isOpen() const { return open_; }
  int channels() { return ov_info(&file, -1)->channels; }
  int rate() { return static_cast<int>(ov_info(&file, -1)->rate); }
  // Fills as much as there is; less means the end. Holes in a damaged file are stepped over.
  size_t read(uint8_t* to, size_t size) {
    size_t done = 0;
    while (done < size && !broken_) {
      int section = 0;
      long got = ov_read(&file, reinterpret_cast<char*>(to + done),
                         static_cast<int>(std::min<size_t>(size - done, 1 << 16)), 0, 2, 1, &section);
      if (got == OV_HOLE) continue;
      broken_ = got == OV_EBADLINK;
      if (got <= 0) break;
      done += static_cast<size_t>(got);
    }
    return done;
  }
  int seek(double seconds) {  // 0 when it went well
    const int result = broken_ ? OV_EBADLINK : ov_time_seek(&file, seconds);
    broken_ = result == OV_EBADLINK;
    return result;
  }

  OggVorbis_File file;

 private:
  const char* data_;
  size_t size_;
  size_t at_ = 0;
  bool open_ = false;
  // Tables that can't be used are found out when decoding begins. Whoever tries again gets past that check
  // of the library, and crashes.
  bool broken_ = false;
};

}  // namespace lime::media::vorbis
