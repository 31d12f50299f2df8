#pragma once

#include "runtime/runtime.h"

namespace openfl::display {
class Shader;
}

namespace openfl::filters {

// An effect on the finished picture of a display object or camera. Filters of an object run in order,
// each on the result of the one before.
class BitmapFilter : public Object {
 public:
  void construct() {}
  virtual Ref<BitmapFilter> clone() { return make<BitmapFilter>(); }

  // How far the effect reaches beyond the picture, in pixels.
  struct Margin {
    int left = 0, top = 0, right = 0, bottom = 0;
  };
  HIDDEN virtual Margin margin() const { return {}; }
  HIDDEN virtual int passes() const { return 0; }
  // The shader that draws the last result into the next one, ready with its values.
  HIDDEN virtual display::Shader* prepare(int) { return nullptr; }
};

}  // namespace openfl::filters
