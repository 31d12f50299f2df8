#include "jivo/backend/utils/BitmapUtil.h"

#include <unordered_map>
#include <vector>

#include "openfl/display/BitmapData.h"

namespace jivo::backend::utils {

namespace {

// Of colours with equal totals the one that comes first in the picture wins.
template <class Weight>
int mostPresent(const Ref<openfl::display::BitmapData>& bitmap, Weight weight) {
  struct Colour {
    uint32_t argb;
    double total;
  };
  std::vector<Colour> colours;
  std::unordered_map<uint32_t, size_t> places;
  const uint32_t* pixels = bitmap->pixels();  // null reads as nothing but 0
  size_t count = static_cast<size_t>(bitmap->width) * bitmap->height, place = 0;
  for (size_t i = 0; i < count; ++i) {
    uint32_t pixel = pixels ? pixels[i] : 0, argb = pixel | 0xFF000000;
    if (colours.empty() || colours[place].argb != argb) {
      auto [found, isNew] = places.try_emplace(argb, colours.size());
      if (isNew) colours.push_back({argb, 0});
      place = found->second;
    }
    colours[place].total += weight(pixel);
  }
  Colour best{0, -1};
  for (const Colour& colour : colours)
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
    double saturation = (most - least) / most;  // of black: no number, and its total never wins
    double lightness = (most + least) / 2;
    double middle = lightness <= 0.5 ? lightness : 0.5 - lightness;
    return 0.67 * saturation * 2 * middle + 0.33 * channel(pixel, 24);
  });
}

}  // namespace jivo::backend::utils
