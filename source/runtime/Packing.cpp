#include "runtime/Packing.h"

#include <zlib.h>

#include <new>
#include <stdexcept>

namespace packing {
namespace {

constexpr int kRaw = -15;  // a window of 32 KB, and neither header nor checksum

void feed(z_stream& stream, std::string_view data) {
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(data.data()));
  stream.avail_in = static_cast<uInt>(data.size());
}

}  // namespace

std::vector<uint8_t> pack(std::string_view data, int level) {
  z_stream stream{};
  if (deflateInit2(&stream, level, Z_DEFLATED, kRaw, 8, Z_DEFAULT_STRATEGY) != Z_OK) throw std::bad_alloc();
  std::vector<uint8_t> packed(deflateBound(&stream, data.size()));
  feed(stream, data);
  stream.next_out = packed.data();
  stream.avail_out = static_cast<uInt>(packed.size());
  ::deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

bool unpack(std::string_view data, uint8_t* to, size_t size) {
  z_stream stream{};
  uint8_t nothing;
  feed(stream, data);
  stream.next_out = size ? to : &nothing;
  stream.avail_out = static_cast<uInt>(size);
  if (inflateInit2(&stream, kRaw) != Z_OK) throw std::bad_alloc();
  bool ended = inflate(&stream, Z_FINISH) == Z_STREAM_END;
  inflateEnd(&stream);
  return ended && stream.avail_in == 0 && stream.total_out == size;
}

uint32_t crc32(std::string_view data) {
  return static_cast<uint32_t>(::crc32_z(0, reinterpret_cast<const Bytef*>(data.data()), data.size()));
}

Unpacker::Unpacker() : stream_(new z_stream{}) {
  if (inflateInit2(stream_.get(), kRaw) != Z_OK) throw std::bad_alloc();
}
Unpacker::~Unpacker() { inflateEnd(stream_.get()); }

size_t Unpacker::add(std::string_view data, std::vector<uint8_t>& out) {
  z_stream& stream = *stream_;
  feed(stream, data);
  uint8_t part[65536];
  do {
    stream.next_out = part;
    stream.avail_out = sizeof part;
    int result = inflate(&stream, Z_NO_FLUSH);
    out.insert(out.end(), part, stream.next_out);
    done_ = result == Z_STREAM_END;
    if (result != Z_OK && result != Z_BUF_ERROR && !done_) throw std::runtime_error("Invalid compressed data");
  } while (!done_ && stream.avail_out == 0);
  return data.size() - stream.avail_in;
}

}  // namespace packing
