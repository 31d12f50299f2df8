#pragma once

#include "flixel/graphics/tile/FlxGraphicsShader.h"

namespace jivo::backend::shaders {

// Shifts the texture coordinates by a sine wave; WiggleEffect sets the parameters.
class WiggleShader : public flixel::graphics::tile::FlxGraphicsShader {
 public:
  Ref<openfl::display::ShaderParameter> uTime;
  Ref<openfl::display::ShaderParameter> effectType;  // the number of a WiggleEffectType
  Ref<openfl::display::ShaderParameter> uSpeed;
  Ref<openfl::display::ShaderParameter> uFrequency;
  Ref<openfl::display::ShaderParameter> uWaveAmplitude;

  void construct();
};

}  // namespace jivo::backend::shaders
