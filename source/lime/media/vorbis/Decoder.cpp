#include "lime/media/vorbis/Decoder.h"

#include <cstdio>
#include <cstring>
#include <utility>

namespace lime::media::vorbis {
namespace {

// Counts the sample frames of a stream by the sizes of its packets.
class Packets {
 public:
  explicit Packets(vorbis_info* info) : info_(info) {}
  int64_t end = 0;   // number of frames so far
  int64_t last = 0;  // frames of the last packet

  // Adds a page, which consists of segments. A packet ends with its first segment that is shorter than 255 bytes.
  // Returns false if no packet ends on this page.
  bool add(std::string_view sizes, const char* part) {
    constexpr int kTables = 3;
    bool hasEnd = false;
    for (const char each : sizes) {
      const auto size = static_cast<uint8_t>(each);
      if (!std::exchange(isInside_, size == 255) && count_++ >= kTables) {
        ogg_packet start{};
        start.packet = reinterpret_cast<unsigned char*>(const_cast<char*>(part));
        start.bytes = size;
        block_ = std::max(vorbis_packet_blocksize(info_, &start), 0L);
      }
      part += size;
      if (isInside_ || count_ <= kTables) continue;
      last = blockBefore_ ? (blockBefore_ + block_) / 4 : 0;  // blocks overlap by half
      end += last;
      blockBefore_ = block_;
      hasEnd = true;
    }
    return hasEnd;
  }

 private:
  vorbis_info* info_;
  int count_ = 0;
  bool isInside_ = false;  // the last segment was full, so its packet continues
  long block_ = 0, blockBefore_ = 0;
};

}  // namespace

Decoder::Decoder(std::string_view bytes) : bytes_(bytes) {
  open();
  if (!open_ || !correctPagePositions()) return;
  ov_clear(&file_);
  bytes_ = corrected_;
  open();
  if (framesBeforeStart_) seek(0);
}

Decoder::Decoder(const Decoder& first) : bytes_(first.bytes_), framesBeforeStart_(first.framesBeforeStart_) { open(); }

void Decoder::open() {
  ov_callbacks callbacks{
      [](void* to, size_t unit, size_t count, void* self) {
        auto* me = static_cast<Decoder*>(self);
        size_t bytes = std::min(unit * count, me->bytes_.size() - me->at_);
        if (bytes) std::memcpy(to, me->bytes_.data() + me->at_, bytes);
        me->at_ += bytes;
        return unit ? bytes / unit : 0;
      },
      [](void* self, ogg_int64_t offset, int whence) {
        auto* me = static_cast<Decoder*>(self);
        auto base = static_cast<int64_t>(whence == SEEK_SET ? 0 : whence == SEEK_CUR ? me->at_ : me->bytes_.size());
        if (base + offset < 0 || base + offset > static_cast<int64_t>(me->bytes_.size())) return -1;
        me->at_ = static_cast<size_t>(base + offset);
        return 0;
      },
      nullptr, [](void* self) { return static_cast<long>(static_cast<Decoder*>(self)->at_); }};
  at_ = 0;
  open_ = ov_open_callbacks(this, &file_, nullptr, 0, callbacks) == 0;
}

size_t Decoder::read(uint8_t* to, size_t size) {
  size_t done = 0;
  while (done < size && !broken_) {
    int section = 0;
    long got = ov_read(&file_, reinterpret_cast<char*>(to + done),
                       static_cast<int>(std::min<size_t>(size - done, 1 << 16)), 0, 2, 1, &section);
    if (got == OV_HOLE) continue;
    broken_ = got == OV_EBADLINK;
    if (got <= 0) break;
    done += static_cast<size_t>(got);
  }
  return done;
}

// Corrects the end positions (granule positions) of the pages: seeking, the length and the current time depend on them.
// In files made by FFmpeg, some of them are a few hundred sample frames too high, and a song decoded in parts would
// skip there. The right positions are calculated from the packets, as when a file is decoded from start to end. Returns
// true if it has set corrected_.
bool Decoder::correctPagePositions() {
  constexpr size_t kFlags = 5, kTime = 6, kStream = 14, kNumber = 18, kParts = 26, kHeader = 27;
  constexpr int kLast = 4;
  constexpr int64_t kMost = int64_t{1} << 48;
  if (!isOneStream()) return false;
  const auto number = [&](size_t at, auto value) {
    std::memcpy(&value, bytes_.data() + at, sizeof value);
    return value;
  };
  const auto stream = static_cast<int32_t>(ov_serialnumber(&file_, 0));  // the cover image may have a stream of its own
  Packets packets(ov_info(&file_, 0));
  int pages = 0;
  int64_t toldBefore = 0;
  for (size_t at = 0; (at = bytes_.find("OggS", at)) != bytes_.npos && at + kHeader <= bytes_.size();) {
    const size_t page = at, body = page + kHeader + number(page + kParts, uint8_t());
    at = body;
    for (size_t i = page + kHeader; i < std::min(body, bytes_.size()); ++i) at += number(i, uint8_t());
    if (at > bytes_.size()) break;
    if (number(page + kStream, int32_t()) != stream) continue;
    if (number(page + kNumber, int32_t()) != pages++) {  // pages are missing: leave the file as it is
      corrected_.clear();
      framesBeforeStart_ = 0;
      return false;
    }

    const int64_t endBefore = packets.end;
    if (!packets.add(bytes_.substr(page + kHeader, body - page - kHeader), bytes_.data() + body)) continue;
    const int64_t end = packets.end;
    const int64_t told = std::clamp(number(page + kTime, int64_t()), -kMost, kMost);
    const bool isLast = number(page + kFlags, uint8_t()) & kLast;
    if (!endBefore && !isLast) framesBeforeStart_ = std::max<int64_t>(end - told, 0);
    // The file may end within its last packet, whose remaining frames are dropped.
    const int64_t time = isLast ? end - std::clamp<int64_t>(toldBefore + end - endBefore - told, 0, packets.last) : end;
    toldBefore = told;
    if (time == told) continue;
    if (corrected_.empty()) corrected_ = bytes_;
    auto* const header = reinterpret_cast<unsigned char*>(corrected_.data()) + page;
    std::memcpy(header + kTime, &time, sizeof time);
    ogg_page changed{header, static_cast<long>(body - page), header + (body - page), static_cast<long>(at - body)};
    ogg_page_checksum_set(&changed);
  }
  if (framesBeforeStart_ > packets.end) framesBeforeStart_ = 0;
  return !corrected_.empty();
}

}  // namespace lime::media::vorbis
