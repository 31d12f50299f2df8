#pragma once

#include "flixel/graphics/tile/FlxGraphicsShader.h"

namespace jivo::backend::shaders {

// Lays a colour over the picture as BlendMode.OVERLAY would: light parts get lighter, dark ones darker.
class OverlayShader : public flixel::graphics::tile::FlxGraphicsShader {
 public:
  Ref<openfl::display::ShaderParameter> uBlendColor;  // red, green, blue, and how much of it

  void construct();
};

}  // namespace jivo::backend::shaders
