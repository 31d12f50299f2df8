// Methods of BitmapData that encode image files, generate noise, compare bitmaps and map colours.
#include <algorithm>
#include <cmath>
#include <random>

#include "lime/graphics/Image.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/Point.h"
#include "openfl/geom/Rectangle.h"
#include "openfl/utils/ByteArray.h"

namespace openfl::display {

using utils::ByteArrayData;

// Without an area, or with one that covers the bitmap exactly, the bitmap itself is encoded; any
// other area is first copied to a temporary bitmap with the same transparency.
Ref<ByteArrayData> BitmapData::encode(geom::Rectangle* area, const Value& compressor,
                                      const Ref<ByteArrayData>& byteArray) {
  Ref<BitmapData> part = this;
  if (area && !(area->x == 0 && area->y == 0 && area->width == width && area->height == height)) {
    part = make<BitmapData>(static_cast<int>(area->width), static_cast<int>(area->height), transparent, 0);
    part->copyPixels(this, area, nullptr);
  }
  const Ref<lime::graphics::Image> surface = part->getSurface();
  const auto jpeg = compressor.to<Ref<JPEGEncoderOptions>>();
  const Ref<Bytes> file = surface ? surface->encode(jpeg ? "jpg" : "png", jpeg ? jpeg->quality : 90) : nullptr;
  // Returns before touching the caller's byteArray, so a failed encoding leaves it unchanged.
  if (!file) return nullptr;
  const Ref<ByteArrayData> result = byteArray ? byteArray : make<ByteArrayData>();
  result->writeBytes(file);
  return result;
}

namespace {

// Bit shifts of the channels in an ARGB colour, in the order of the bits in BitmapDataChannel: red, green, blue, alpha.
constexpr int kShifts[] = {16, 8, 0, 24};

// Pseudorandom number from 0 to 1, always the same for the same position and seed.
double randomAt(int x, int y, int seed) {
  // Unsigned arithmetic, because these products overflow and must wrap; negative positions and
  // seeds work too.
  uint32_t n = static_cast<uint32_t>(x) * 374761393u + static_cast<uint32_t>(y) * 668265263u +
               static_cast<uint32_t>(seed) * 2246822519u;
  // Multiplication carries only towards higher bits, so each shift folds the high bits back into
  // the low ones.
  n = (n ^ n >> 13) * 1274126177u;
  n = (n ^ n >> 15) * 2654435761u;
  // Keeps the upper 24 bits, so the result is always less than 1.
  return (n >> 8) / static_cast<double>(1 << 24);
}

// Maps 0 to 0, 0.25 to 0.15625 and 1 to 1. The slope is 0 at both ends, so neighbouring grid cells
// join without visible creases.
double smooth(double share) { return share * share * (3 - 2 * share); }

// One octave of Perlin noise at a point. Each corner of the grid cell has a random gradient; the result is interpolated
// between the values of these four gradients at the point. The noise repeats after periodX columns and periodY rows of
// the grid; 0: never.
double perlinNoiseAt(double x, double y, int seed, int periodX, int periodY) {
  // Rounds down instead of towards 0, so that the position within the cell is from 0 to 1 for
  // negative coordinates too.
  const int left = static_cast<int>(std::floor(x)), top = static_cast<int>(std::floor(y));
  const auto corner = [&](int dx, int dy) {
    // The remainder of a negative number is negative in C++, hence the second step: with period 4,
    // column -1 becomes -1 + 4 = 3.
    const int column = periodX ? ((left + dx) % periodX + periodX) % periodX : left + dx;
    const int row = periodY ? ((top + dy) % periodY + periodY) % periodY : top + dy;
    const double angle = randomAt(column, row, seed) * 2 * M_PI;
    // Dot product of the gradient and the distance from the corner. The distance uses the
    // unwrapped position: wrapping only selects the gradient.
    return std::cos(angle) * (x - left - dx) + std::sin(angle) * (y - top - dy);
  };
  const double across = smooth(x - left), down = smooth(y - top);
  return std::lerp(std::lerp(corner(0, 0), corner(1, 0), across), std::lerp(corner(0, 1), corner(1, 1), across), down);
}

}  // namespace

void BitmapData::noise(int randomSeed, int low, int high, int channelOptions, bool grayScale) {
  uint32_t* const all = pixels();
  if (!all) return;
  // The order of the draws below (alpha, then grey or red, green, blue) is part of the result:
  // changing it gives other images for the same seed.
  std::minstd_rand random(static_cast<unsigned>(randomSeed));
  const int from = std::clamp(std::min(low, high), 0, 255), to = std::clamp(std::max(low, high), 0, 255);
  // The divisor is at least 1, even if both limits are equal. Limits 10 and 12 give a remainder
  // from 0 to 2, thus 10 to 12.
  const auto draw = [&] { return static_cast<uint32_t>(from + static_cast<int>(random() % (to - from + 1u))); };
  for (size_t i = 0, count = static_cast<size_t>(width) * height; i < count; ++i) {
    uint32_t color = channelOptions & 8 && transparent ? draw() << 24 : 0xff000000;
    const uint32_t grey = grayScale ? draw() : 0;
    for (int channel = 0; channel < 3; ++channel)
      if (grayScale || channelOptions >> channel & 1) color |= (grayScale ? grey : draw()) << kShifts[channel];
    all[i] = color;
  }
  markDirty();
}

void BitmapData::perlinNoise(double baseX, double baseY, int numOctaves, int randomSeed, bool stitch, bool fractalNoise,
                             int channelOptions, bool grayScale, const Array<Ref<geom::Point>>& offsets) {
  uint32_t* const all = pixels();
  if (!all) return;
  const int octaves = std::clamp(numOctaves, 1, 16);
  // At least 1, since the positions are divided by these sizes.
  const double sizeX = std::max(std::fabs(baseX), 1.0), sizeY = std::max(std::fabs(baseY), 1.0);
  const auto value = [&](int x, int y, int channel) {
    double sum = 0, weight = 0;
    for (int octave = 0; octave < octaves; ++octave) {
      // Octave 2 has details a quarter as large (times = 4) and counts a quarter as much (share =
      // 0.25).
      const double times = 1 << octave, share = 1 / times;
      const Ref<geom::Point> offset = offsets ? offsets[octave] : nullptr;
      // The offset is in pixels and is added before scaling, so it moves the details of every
      // octave by the same distance.
      const double atX = (x + (offset ? offset->x : 0)) / sizeX * times,
                   atY = (y + (offset ? offset->y : 0)) / sizeY * times;
      const auto period = [&](int length, double size) {
        // Number of grid cells across the bitmap: length 100 and size 25 give 8 in octave 1. At
        // least 1, because 0 would mean no repetition.
        return stitch ? std::max(static_cast<int>(std::lround(length / size * times)), 1) : 0;
      };
      // Each pair of channel and octave gets its own seed; otherwise, the channels would show the
      // same pattern.
      const double one =
          perlinNoiseAt(atX, atY, randomSeed + channel * 101 + octave * 7, period(width, sizeX), period(height, sizeY));
      // Without fractalNoise, negative values are folded up, which leaves sharp creases where the
      // noise crosses 0.
      sum += share * (fractalNoise ? one : std::fabs(one));
      weight += share;
    }
    // Noise with gradients of length 1 stays within ±0.707 in two dimensions; the factor stretches
    // this to ±1.
    const double mean = sum / weight * M_SQRT2;
    // Fractal noise is shifted from -1..1 to 0..1, so a mean of 0 becomes 128; otherwise, it
    // becomes 0.
    return static_cast<uint32_t>(std::clamp(fractalNoise ? (mean + 1) / 2 : mean, 0.0, 1.0) * 255 + 0.5);
  };
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      uint32_t color = channelOptions & 8 && transparent ? value(x, y, 3) << 24 : 0xff000000;
      const uint32_t grey = grayScale ? value(x, y, 0) : 0;
      for (int channel = 0; channel < 3; ++channel)
        if (grayScale || channelOptions >> channel & 1)
          color |= (grayScale ? grey : value(x, y, channel)) << kShifts[channel];
      all[static_cast<size_t>(y) * width + x] = color;
    }
  markDirty();
}

Value BitmapData::compare(BitmapData* other) {
  if (!other) throwNullReference();
  if (other->width != width) return -3;
  if (other->height != height) return -4;
  const uint32_t *one = pixels(), *two = other->pixels();
  // Two bitmaps without pixels count as equal; if only one has none, the result is the same as for
  // different widths.
  if (!one || !two) return one == two ? 0 : -3;
  Ref<BitmapData> difference;
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x, ++one, ++two) {
      if (*one == *two) continue;
      // Created at the first difference, so equal bitmaps need no allocation. Equal pixels stay 0
      // in it.
      if (!difference) difference = make<BitmapData>(width, height, true, 0);
      // Differences wrap modulo 256: 0xff102030 against 0xff112030 gives 0xffff0000, as red is
      // 0x10 - 0x11. If only alpha differs, 0x80 against 0x40 gives 0x40ffffff.
      uint32_t color = (*one & 0xffffff) == (*two & 0xffffff) ? 0xffffff : 0xff000000;
      if (color == 0xffffff)  // the two pixels differ only in alpha
        color |= ((*one >> 24) - (*two >> 24)) << 24;
      else
        for (int shift = 0; shift < 24; shift += 8) color |= (((*one >> shift) - (*two >> shift)) & 255) << shift;
      difference->setPixel32(x, y, static_cast<int>(color));
    }
  return difference ? Value(difference) : Value(0);
}

void BitmapData::paletteMap(BitmapData* source, geom::Rectangle* sourceRect, geom::Point* destPoint,
                            const Array<int>& redArray, const Array<int>& greenArray, const Array<int>& blueArray,
                            const Array<int>& alphaArray) {
  if (!source) throwNullReference();
  // Copies the source area to a temporary bitmap, maps the colours there, then copies the result to this bitmap.
  const int wide = static_cast<int>(sourceRect ? sourceRect->width : source->width.get());
  const int high = static_cast<int>(sourceRect ? sourceRect->height : source->height.get());
  // Transparent, so that the source's alpha is still available as an index. As the mapping changes
  // only this copy, the source may be this bitmap itself.
  auto part = make<BitmapData>(wide, high, true, 0);
  part->copyPixels(source, sourceRect, nullptr);
  uint32_t* const all = part->pixels();
  // Must have the same order as kShifts.
  const Array<int>* const lists[] = {&redArray, &greenArray, &blueArray, &alphaArray};
  // Uses the size of the temporary bitmap, because its constructor replaces an invalid size.
  for (size_t i = 0, count = static_cast<size_t>(part->width) * part->height; all && i < count; ++i) {
    uint32_t color = 0;
    for (int channel = 0; channel < 4; ++channel) {
      const uint32_t value = all[i] >> kShifts[channel] & 255;
      // Entries are whole ARGB colours and are added, so sums carry into the next channel. A
      // channel without an array keeps its value: with only redArray, whose entry 0x20 is 0x10,
      // 0xff204060 becomes 0xff004070.
      color += *lists[channel] ? static_cast<uint32_t>((*lists[channel])[static_cast<int>(value)])
                               : value << kShifts[channel];
    }
    all[i] = color;
  }
  part->markDirty();
  copyPixels(part, nullptr, destPoint);
}

}  // namespace openfl::display
