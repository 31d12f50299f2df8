#pragma once

#include "openfl/display/DisplayObject.h"

namespace jivo::backend::utils {

// Invalidates the cached results of filters and shaders after a resize, because they have the wrong size.
class ShaderResizeFix : public Object {
 public:
  static inline bool doResizeFix = true;

  static void init();
  static void fixSpritesShadersSizes();
  static void fixSpriteShaderSize(OPTIONAL const Ref<openfl::display::DisplayObject>& sprite);
};

}  // namespace jivo::backend::utils
