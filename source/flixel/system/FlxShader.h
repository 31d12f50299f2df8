#pragma once

#include "flixel/graphics/tile/FlxGraphicsShader.h"

namespace flixel::system {

// Alias of FlxGraphicsShader, for mods that extend or create a FlxShader.
class FlxShader : public graphics::tile::FlxGraphicsShader {
 public:
  void construct(const String& fragmentSource = {}, const String& vertexSource = {}) {
    FlxGraphicsShader::construct(fragmentSource, vertexSource);
  }
};

}  // namespace flixel::system
