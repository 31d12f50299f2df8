#pragma once

#include "runtime/runtime.h"

namespace openfl::display {
class BitmapData;
}

namespace jivo::backend::utils {

// The colour that a picture mostly has, to tint something after it. Always opaque; 0 when there is
// none.
class BitmapUtil : public Object {
 public:
  // Pixels count by their opacity.
  static int getMostPresentColor(const Ref<openfl::display::BitmapData>& bmap);
  // Saturated colours of middle lightness count for more; black never wins.
  static int getMostPresentSaturatedColor(const Ref<openfl::display::BitmapData>& bmap);
};

}  // namespace jivo::backend::utils
