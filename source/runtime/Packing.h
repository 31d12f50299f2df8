// Deflate compression. Streams are raw, as in ZIP archives, unless "zlibFormat" is set: then they have zlib's header
// and checksum. Doesn't need the global lock (World), so worker threads may use it.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

struct z_stream_s;

namespace packing {

std::vector<uint8_t> pack(std::string_view data, int level);

// Decompresses to "to". Returns whether all of "data" was used and gave exactly "size" bytes.
bool unpack(std::string_view data, uint8_t* to, size_t size);

// Decompresses a stream of unknown size. Throws std::runtime_error if the stream is damaged. Also throws soon after the
// output has exceeded "maxSize", because a few bytes of input may give more output than there is memory (decompression
// bomb).
std::vector<uint8_t> unpack(std::string_view data, size_t maxSize, bool zlibFormat = false);

// The largest possible output for an input of that length: a file that claims more is damaged.
constexpr uint64_t maxUnpackedSize(uint64_t length) { return length * 1032 + 1032; }

uint32_t crc32(std::string_view data);
uint32_t adler32(std::string_view data);

// Streaming decompressor, for data whose compressed length isn't known.
class Unpacker {
 public:
  explicit Unpacker(bool zlibFormat = false);
  ~Unpacker();
  // Decompresses the next part and appends the result to "out". Returns how many bytes of "data" it used: fewer than
  // all if the stream ends earlier. Throws std::runtime_error if the stream is damaged.
  size_t add(std::string_view data, std::vector<uint8_t>& out);
  bool done() const { return done_; }

 private:
  std::unique_ptr<z_stream_s> stream_;
  bool done_ = false;
};

}  // namespace packing
