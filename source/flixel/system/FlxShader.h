#pragma once

#include "flixel/graphics/tile/FlxGraphicsShader.h"

namespace flixel::system {

// Alias of FlxGraphicsShader, which mods extend and create.
class FlxShader : public graphics::tile::FlxGraphicsShader {
 public:
  void construct(const String& fragmentSource = {}, const String& vertexSource = {}) {
    FlxGraphicsShader::construct(fragmentSource, vertexSource);
  }
};

}  // namespace flixel::system
