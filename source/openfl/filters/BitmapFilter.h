#pragma once

#include "runtime/runtime.h"

namespace openfl::display {
class Shader;
}

namespace openfl::renderer {
class Renderer;
class Texture;
}  // namespace openfl::renderer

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
  // How the first picture joins what the passes have made of it: not at all, on top of it, below it (and only where it
  // is), only as the place for it, or as a hole in it.
  enum class Join : uint8_t { None, Over, Under, Within, Without };
  HIDDEN virtual Join join() const { return Join::None; }
  // True when the result is in "original" then.
  HIDDEN static bool unite(renderer::Renderer& renderer, Join join, renderer::Texture& original,
                           renderer::Texture& made);
};

}  // namespace openfl::filters
