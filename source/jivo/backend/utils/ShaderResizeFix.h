#pragma once

#include "openfl/display/DisplayObject.h"

namespace jivo::backend::utils {

// What filters and shaders drew in between is kept for the next frame. After a resize it has the wrong size.
class ShaderResizeFix : public Object {
 public:
  static inline bool doResizeFix = true;

  static void init();
  static void fixSpritesShadersSizes();
  static void fixSpriteShaderSize(OPTIONAL const Ref<openfl::display::DisplayObject>& sprite);
};

}  // namespace jivo::backend::utils
