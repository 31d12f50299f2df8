/*
 * Compresses and decompresses in two ways. Where the output size is known or has an upper bound,
 * libdeflate handles the whole buffer in one call. Where it isn't, zlib's inflate runs piece by
 * piece inside Unpacker, which keeps the stream's state between calls to add.
 */
#include "runtime/Packing.h"

#include <libdeflate.h>
#include <zlib.h>

#include <new>
#include <stdexcept>

namespace packing {

std::vector<uint8_t> pack(std::string_view data, int level) {
  std::unique_ptr<libdeflate_compressor, decltype(&libdeflate_free_compressor)> compressor(
      libdeflate_alloc_compressor(level), libdeflate_free_compressor);
  if (!compressor) throw std::bad_alloc();
  // The bound covers the worst case for this input length, so the compressor can't run out of
  // room. The second resize then cuts the buffer to the real length.
  std::vector<uint8_t> packed(libdeflate_deflate_compress_bound(compressor.get(), data.size()));
  packed.resize(libdeflate_deflate_compress(compressor.get(), data.data(), data.size(), packed.data(), packed.size()));
  return packed;
}

bool unpack(std::string_view data, uint8_t* to, size_t size) {
  std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> decompressor(
      libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
  if (!decompressor) throw std::bad_alloc();
  // Without a pointer for the output size, libdeflate succeeds only if the output fills the buffer exactly.
  size_t used = 0;
  return libdeflate_deflate_decompress_ex(decompressor.get(), data.data(), data.size(), to, size, &used, nullptr) ==
             LIBDEFLATE_SUCCESS &&
         used == data.size();
}

std::vector<uint8_t> unpack(std::string_view data, size_t maxSize, bool zlibFormat) {
  constexpr size_t kStep = 1 << 16;
  Unpacker unpacker(zlibFormat);
  std::vector<uint8_t> content;
  while (!unpacker.done()) {
    // Input that runs out before the stream's end counts as damaged, and so does empty input. The
    // size is checked before each step of at most 64 KiB of input, so memory use stays limited
    // even if the output grows much faster than the input.
    if (data.empty() || content.size() > maxSize) throw std::runtime_error("Invalid compressed data");
    data.remove_prefix(unpacker.add(data.substr(0, kStep), content));
  }
  return content;
}

uint32_t crc32(std::string_view data) { return libdeflate_crc32(0, data.data(), data.size()); }
uint32_t adler32(std::string_view data) { return libdeflate_adler32(1, data.data(), data.size()); }

// The braces zero the z_stream, which inflateInit2 needs: null allocator fields make zlib use its
// own.
Unpacker::Unpacker(bool zlibFormat) : stream_(new z_stream{}) {
  // A negative window size means a raw stream, with neither header nor checksum.
  if (inflateInit2(stream_.get(), zlibFormat ? 15 : -15) != Z_OK) throw std::bad_alloc();
}
Unpacker::~Unpacker() { inflateEnd(stream_.get()); }

size_t Unpacker::add(std::string_view data, std::vector<uint8_t>& out) {
  z_stream& stream = *stream_;
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(data.data()));
  stream.avail_in = static_cast<uInt>(data.size());
  uint8_t part[65536];
  // A completely filled part means that more output may be waiting. For 150000 bytes the rounds
  // give 65536, 65536 and 18928, and the room left in the last one ends the loop.
  do {
    stream.next_out = part;
    stream.avail_out = sizeof part;
    int result = inflate(&stream, Z_NO_FLUSH);
    out.insert(out.end(), part, stream.next_out);
    done_ = result == Z_STREAM_END;
    // Z_BUF_ERROR isn't damage: it comes when the previous round filled the part exactly and no
    // input is left to go on with.
    if (result != Z_OK && result != Z_BUF_ERROR && !done_) throw std::runtime_error("Invalid compressed data");
  } while (!done_ && stream.avail_out == 0);
  return data.size() - stream.avail_in;
}

}  // namespace packing
