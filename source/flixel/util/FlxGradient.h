// Bitmaps with colour gradients.
#pragma once

#include "runtime/runtime.h"

namespace flixel {
class FlxSprite;
}
namespace openfl::display {
class BitmapData;
}

namespace flixel::util {

// All methods take the same gradient settings and share one painter, so a change to
// createGradientBitmapData affects the array and both sprite methods too.
class FlxGradient : public Object {
 public:
  // "rotation" in degrees: 0 runs to the right, 90 downwards. "chunkSize" is the size of the colour steps in pixels.
  static Array<int> createGradientArray(int width, int height, const Array<int>& colors, int chunkSize = 1,
                                        int rotation = 90, bool interpolate = true);
  // Sizes and "chunkSize" below 1 count as 1. Without "interpolate", the colours form hard bands
  // instead of blending. An empty list of colours gives transparent pixels.
  static Ref<openfl::display::BitmapData> createGradientBitmapData(int width, int height, const Array<int>& colors,
                                                                   int chunkSize = 1, int rotation = 90,
                                                                   bool interpolate = true);
  static Ref<FlxSprite> createGradientFlxSprite(int width, int height, const Array<int>& colors, int chunkSize = 1,
                                                int rotation = 90, bool interpolate = true);
  // Changes the bitmap of "dest" itself and returns "dest". Transparent parts of the gradient let
  // the old picture show through.
  static Ref<FlxSprite> overlayGradientOnFlxSprite(const Ref<FlxSprite>& dest, int width, int height,
                                                   const Array<int>& colors, int destX = 0, int destY = 0,
                                                   int chunkSize = 1, int rotation = 90, bool interpolate = true);
};

}  // namespace flixel::util
