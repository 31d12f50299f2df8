/*
 * Paints linear gradients through a list of colours. createGradientBitmapData turns each pixel's
 * position along the gradient into a share from 0 to 1, and colorAt turns that share into a
 * colour. The other methods start from this bitmap: they read one line of it, wrap it in a new
 * sprite or blend it onto an existing one.
 */
#include "flixel/util/FlxGradient.h"

#include <cmath>
#include <numbers>

#include "flixel/FlxSprite.h"
#include "flixel/util/FlxColor.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/Point.h"

namespace flixel::util {

using openfl::display::BitmapData;

static int colorAt(const Array<int>& colors, double share) {
  if (!colors || colors.isEmpty()) return 0;
  // The colours are spread evenly: with three colours, share 0.75 gives place 1.5, halfway between
  // the second and the third.
  double place = std::clamp(share, 0.0, 1.0) * (colors.length() - 1);
  // Stops one short of the last colour, so share 1 blends fully into the last one. A single colour
  // gives index 0.
  int first = std::min(static_cast<int>(place), std::max(colors.length() - 2, 0));
  return FlxColor::interpolate(colors[first], colors[std::min(first + 1, colors.length() - 1)], place - first);
}

Array<int> FlxGradient::createGradientArray(int width, int height, const Array<int>& colors, int chunkSize,
                                            int rotation, bool interpolate) {
  Ref<BitmapData> picture = createGradientBitmapData(width, height, colors, chunkSize, rotation, interpolate);
  // Other angles are read down the left column, which holds only part of the range if the gradient
  // is slanted.
  bool across = rotation % 180 == 0;
  auto result = Array<int>::make();
  for (int i = 0; i < (across ? width : height); ++i)
    result.push(across ? picture->getPixel32(i, 0) : picture->getPixel32(0, i));
  return result;
}

Ref<BitmapData> FlxGradient::createGradientBitmapData(int width, int height, const Array<int>& colors, int chunkSize,
                                                      int rotation, bool interpolate) {
  chunkSize = std::max(chunkSize, 1);
  auto picture = make<BitmapData>(std::max(width, 1), std::max(height, 1), true, 0);
  width = picture->width;  // smaller than requested if the bitmap would be too large
  height = picture->height;
  double radians = rotation * std::numbers::pi / 180, dx = std::cos(radians), dy = std::sin(radians);
  // The bitmap's extent in the direction of the gradient, so that the gradient starts and ends in the corners.
  double length = std::fabs(dx) * (width - 1) + std::fabs(dy) * (height - 1);
  auto chunk = [&](int i) { return i - i % chunkSize; };
  uint32_t* pixel = picture->pixels();
  for (int y = 0; pixel && y < height; ++y)
    for (int x = 0; x < width; ++x) {
      // Distance from the centre along the gradient. At 90 degrees and height 3, the rows give
      // about -1, 0 and 1; divided by length 2, the shares are 0, 0.5 and 1.
      double way = (chunk(x) - (width - 1) / 2.0) * dx + (chunk(y) - (height - 1) / 2.0) * dy;
      double share = length > 0 ? way / length + 0.5 : 0;
      // Makes one equal band per colour: with three colours, share 0.5 becomes floor(1.5) / 2 =
      // 0.5, exactly the second colour.
      if (!interpolate) share = std::floor(share * colors.length()) / std::max(colors.length() - 1, 1);
      *pixel++ = static_cast<uint32_t>(colorAt(colors, share));
    }
  picture->markDirty();
  return picture;
}

Ref<FlxSprite> FlxGradient::createGradientFlxSprite(int width, int height, const Array<int>& colors, int chunkSize,
                                                    int rotation, bool interpolate) {
  Value picture(createGradientBitmapData(width, height, colors, chunkSize, rotation, interpolate));
  return make<FlxSprite>(0.0, 0.0, picture);
}

Ref<FlxSprite> FlxGradient::overlayGradientOnFlxSprite(const Ref<FlxSprite>& dest, int width, int height,
                                                       const Array<int>& colors, int destX, int destY, int chunkSize,
                                                       int rotation, bool interpolate) {
  Ref<BitmapData> picture = createGradientBitmapData(width, height, colors, chunkSize, rotation, interpolate);
  Ref<BitmapData> target = dest->pixels;
  auto at = make<openfl::geom::Point>(destX, destY);
  target->copyPixels(picture, picture->rect, at, nullptr, nullptr, true);
  return dest;
}

}  // namespace flixel::util
