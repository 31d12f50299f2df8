#include "lime/graphics/PlainPng.h"

#include <libdeflate.h>

#include <algorithm>
#include <bit>
#include <cstring>
#include <memory>

#include "lime/graphics/Codecs.h"
#include "lime/graphics/Image.h"

// PNG filters: each row stores differences to the left pixel, to the pixel above, or to a mix of both. The row begins
// with the number of its filter. Filters treat each channel separately, so we can first put the channels in our order
// (BGRA), then process the four channels of a pixel at once.

namespace lime::graphics {
namespace {

// SIMD vectors. Only half of each vector is used: the compiler would split smaller vectors into scalars.
using Channels = int16_t __attribute__((vector_size(16)));
using Bytes8 = uint8_t __attribute__((vector_size(8)));

uint32_t big(std::string_view from, size_t at) {
  uint32_t value;
  std::memcpy(&value, from.data() + at, 4);
  return __builtin_bswap32(value);
}

// Add or average the four bytes separately, without a carry from one byte into the next (SIMD within a register).
uint32_t add(uint32_t a, uint32_t b) { return ((a & 0x7F7F7F7F) + (b & 0x7F7F7F7F)) ^ ((a ^ b) & 0x80808080); }
uint32_t average(uint32_t a, uint32_t b) { return (a & b) + (((a ^ b) & 0xFEFEFEFE) >> 1); }

Channels spread(uint32_t pixel) { return __builtin_convertvector(std::bit_cast<Bytes8>(uint64_t{pixel}), Channels); }
uint32_t joined(Channels channels) {
  return static_cast<uint32_t>(std::bit_cast<uint64_t>(__builtin_convertvector(channels, Bytes8)));
}
Channels magnitude(Channels a) { return a > -a ? a : -a; }

// Undoes the Paeth filter: adds the neighbour (left, above, or above left: "corner") that is closest to left + above -
// corner. Each pixel needs the result of the previous pixel ("left"). As much as possible is calculated without "left",
// so that the CPU waits less for that result.
void unfilterPaeth(uint32_t* row, const uint32_t* above, size_t width) {
  Channels left{}, corner{};
  uint32_t before = 0;  // previous pixel | pixel above it
  for (size_t x = 0; x < width; ++x) {
    if ((row[x] | above[x] | before) == 0) continue;  // skips transparent areas: half of most sprite sheets
    const Channels up = spread(above[x]), step = up - corner;
    const Channels toLeft = magnitude(step), toAbove = magnitude(left - corner);
    const Channels toCorner = magnitude(left + (step - corner));
    const Channels least = toAbove < toCorner ? toAbove : toCorner;
    const Channels other = toAbove <= toCorner ? up : corner;
    left = (spread(row[x]) + (toLeft <= least ? left : other)) & 255;
    row[x] = joined(left);
    corner = up;
    before = row[x] | above[x];
  }
}

bool unfilter(int filter, uint32_t* row, const uint32_t* above, size_t width) {
  uint32_t left = 0;
  switch (filter) {
    case 0: return true;
    case 1:
      for (size_t x = 0; x < width; ++x) left = row[x] = add(row[x], left);
      return true;
    case 2:
      for (size_t x = 0; x < width; ++x) row[x] = add(row[x], above[x]);
      return true;
    case 3:
      for (size_t x = 0; x < width; ++x) left = row[x] = add(row[x], average(left, above[x]));
      return true;
    case 4: unfilterPaeth(row, above, width); return true;
    default: return false;
  }
}

}  // namespace

bool decodePlainPng(std::string_view file, Pixels& image) {
  constexpr size_t kHeader = 33;  // size of the signature and the first chunk
  if (file.size() < kHeader || file.substr(12, 4) != "IHDR") return false;
  size_t width = big(file, 16), height = big(file, 20);
  size_t channels = file[25] == 6 ? 4 : file[25] == 2 ? 3 : 0;
  bool plain = file[24] == 8 && channels && file.substr(26, 3) == std::string_view("\0\0\0", 3);
  if (!plain || !width || !height || width > Image::kMaxSide || height > Image::kMaxSide || width * height > kMaxPixels)
    return false;

  std::string packed;
  packed.reserve(file.size());
  for (size_t at = kHeader; at + 12 <= file.size();) {
    size_t size = big(file, at);
    std::string_view name = file.substr(at + 4, 4);
    if (size > file.size() - at - 12 || name == "tRNS") return false;
    if (name == "IDAT") packed.append(file, at + 8, size);
    if (name == "IEND") break;
    at += size + 12;
  }

  size_t rowSize = width * channels + 1, total = rowSize * height;
  constexpr size_t kMostPerByte = 1032;  // deflate's maximum compression ratio
  if (total / kMostPerByte > packed.size()) return false;
  // The first access to new memory (page faults) takes longer than everything else, so there is only one buffer: the
  // rows are decompressed to its end, and each row is read just before finished pixels overwrite it.
  image.data.resize(std::max(total, width * height * 4));
  const uint8_t* from = image.data.data() + image.data.size() - total;
  std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> unpacker(
      libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
  if (!unpacker || libdeflate_zlib_decompress(unpacker.get(), packed.data(), packed.size(), const_cast<uint8_t*>(from),
                                              total, nullptr) != LIBDEFLATE_SUCCESS)
    return false;

  auto* pixels = reinterpret_cast<uint32_t*>(image.data.data());
  std::vector<uint32_t> empty(width);
  for (size_t y = 0; y < height; ++y) {
    uint32_t* row = pixels + y * width;
    int filter = *from++;
    for (size_t x = 0; x < width; ++x, from += channels)
      row[x] = from[0] << 16 | from[1] << 8 | from[2] | (channels == 4 ? uint32_t{from[3]} << 24 : 0);
    if (!unfilter(filter, row, y ? row - width : empty.data(), width)) return false;
  }
  image.data.resize(width * height * 4);
  if (channels == 3)
    for (size_t i = 0; i < width * height; ++i) pixels[i] |= 0xFF000000;
  image.width = static_cast<int>(width);
  image.height = static_cast<int>(height);
  image.transparent = channels == 4;
  return true;
}

}  // namespace lime::graphics
