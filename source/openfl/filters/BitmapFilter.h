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

// Effect that is applied to a display object or camera after it was drawn to a texture. Filters are applied in order,
// each to the result of the previous filter.
class BitmapFilter : public Object {
 public:
  void construct() {}
  virtual Ref<BitmapFilter> clone() { return make<BitmapFilter>(); }

  // How far the effect reaches beyond the object, in pixels.
  struct Margin {
    int left = 0, top = 0, right = 0, bottom = 0;
  };
  HIDDEN virtual Margin margin() const { return {}; }
  HIDDEN virtual int passes() const { return 0; }
  // The shader for a pass, with its values set. It draws the result of the previous pass to the next texture.
  HIDDEN virtual display::Shader* prepare(int) { return nullptr; }
  // How the original is combined with the result of the passes:
  //   None     only the result
  //   Over     the original over the result
  //   Under    the result over the original, but only where the original is visible
  //   Within   only the result, where the original is visible
  //   Without  only the result, where the original isn't visible
  enum class Join : uint8_t { None, Over, Under, Within, Without };
  HIDDEN virtual Join join() const { return Join::None; }
  // Combines both textures. The result is in "original" if the function returns true, else in "made".
  HIDDEN static bool unite(renderer::Renderer& renderer, Join join, renderer::Texture& original,
                           renderer::Texture& made);
};

}  // namespace openfl::filters
