#pragma once

#include "runtime/runtime.h"

namespace openfl::display {
class BitmapData;
}

namespace jivo::backend::utils {

// Finds a bitmap's dominant colour, for example to tint other objects with it. The result is opaque, or 0 if no colour
// was found.
class BitmapUtil : public Object {
 public:
  // Pixels are weighted by their alpha.
  static int getMostPresentColor(const Ref<openfl::display::BitmapData>& bmap);
  // Prefers saturated colours of medium lightness; black is never returned.
  static int getMostPresentSaturatedColor(const Ref<openfl::display::BitmapData>& bmap);
};

}  // namespace jivo::backend::utils
