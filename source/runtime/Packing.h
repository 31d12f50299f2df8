// Deflate streams, raw as archives hold them unless said otherwise. Plain functions over plain bytes: workers may use
// them.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

struct z_stream_s;

namespace packing {

std::vector<uint8_t> pack(std::string_view data, int level);

// Whether the whole of "data" unpacks to exactly "size" bytes.
bool unpack(std::string_view data, uint8_t* to, size_t size);

// For a stream whose size nobody tells; a few bytes may hold more than there is memory, hence "most". A framed one has
// zlib's header and checksum. Throws std::runtime_error for a damaged one.
std::vector<uint8_t> unpack(std::string_view data, size_t most, bool framed = false);

// The most that a stream of that length can hold: a size beyond it is a lie.
constexpr uint64_t largest(uint64_t length) { return length * 1032 + 1032; }

uint32_t crc32(std::string_view data);
uint32_t adler32(std::string_view data);

// For a stream whose end only the stream itself tells.
class Unpacker {
 public:
  explicit Unpacker(bool framed = false);
  ~Unpacker();
  // Takes what comes next, up to the stream's end, and returns how much of it that was. Throws
  // std::runtime_error for a damaged stream.
  size_t add(std::string_view data, std::vector<uint8_t>& out);
  bool done() const { return done_; }

 private:
  std::unique_ptr<z_stream_s> stream_;
  bool done_ = false;
};

}  // namespace packing
