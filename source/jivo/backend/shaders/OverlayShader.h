#pragma once

#include "flixel/graphics/tile/FlxGraphicsShader.h"

namespace jivo::backend::shaders {

// Blends the bitmap with a colour as BlendMode.OVERLAY does: light parts get lighter, dark parts get darker.
class OverlayShader : public flixel::graphics::tile::FlxGraphicsShader {
 public:
  Ref<openfl::display::ShaderParameter> uBlendColor;  // red, green, blue, strength

  void construct();
};

}  // namespace jivo::backend::shaders
