#include "jivo/backend/utils/BitmapUtil.h"

#include <bit>
#include <vector>

#include "openfl/display/BitmapData.h"

namespace jivo::backend::utils {

namespace {

// Colour histogram of a bitmap, in the order in which the colours first occur. It is a hash table, because paintings
// have hundreds of thousands of colours: searching a list would take too long.
class Colours {
 public:
  struct Colour {
    uint32_t argb;
    double total;
  };
  explicit Colours(size_t pixels) : slots_(std::bit_ceil(2 * pixels + 2)) {}

  double& total(uint32_t argb) {
    const size_t mask = slots_.size() - 1;
    for (size_t at = argb * 0x9E3779B97F4A7C15u >> 32 & mask;; at = (at + 1) & mask) {
      uint32_t& slot = slots_[at];
      if (slot == 0) {
        all_.push_back({argb, 0});
        slot = static_cast<uint32_t>(all_.size());
      }
      if (Colour& colour = all_[slot - 1]; colour.argb == argb) return colour.total;
    }
  }
  auto begin() const { return all_.begin(); }
  auto end() const { return all_.end(); }

 private:
  std::vector<Colour> all_;
  std::vector<uint32_t> slots_;  // hash table: index in all_ plus 1; 0: free
};

template <class Weight>
int mostPresent(const Ref<openfl::display::BitmapData>& bitmap, Weight weight) {
  const uint32_t* pixels = bitmap->pixels();  // null: all pixels count as 0
  const size_t count = static_cast<size_t>(bitmap->width) * bitmap->height;
  Colours colours(count);
  for (size_t i = 0; i < count; ++i) {
    uint32_t pixel = pixels ? pixels[i] : 0;
    colours.total(pixel | 0xFF000000) += weight(pixel);
  }
  Colours::Colour best{0, -1};
  for (const Colours::Colour& colour : colours)
    if (colour.total > best.total) best = colour;
  return static_cast<int>(best.argb);
}

double channel(uint32_t pixel, int shift) { return (pixel >> shift & 0xFF) / 255.0; }

}  // namespace

int BitmapUtil::getMostPresentColor(const Ref<openfl::display::BitmapData>& bmap) {
  return mostPresent(bmap, [](uint32_t pixel) { return channel(pixel, 24); });
}

int BitmapUtil::getMostPresentSaturatedColor(const Ref<openfl::display::BitmapData>& bmap) {
  return mostPresent(bmap, [](uint32_t pixel) {
    auto [least, most] = std::minmax({channel(pixel, 16), channel(pixel, 8), channel(pixel, 0)});
    double saturation = (most - least) / most;  // NaN for black, so that its total is never the highest
    double lightness = (most + least) / 2;
    double middle = lightness <= 0.5 ? lightness : 0.5 - lightness;
    return 0.67 * saturation * 2 * middle + 0.33 * channel(pixel, 24);
  });
}

}  // namespace jivo::backend::utils
