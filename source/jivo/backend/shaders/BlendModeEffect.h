#pragma once

#include "openfl/display/Shader.h"

namespace jivo::backend::shaders {

// Passes a colour to a shader that declares "uniform vec4 uBlendColor", such as OverlayShader.
class BlendModeEffect : public Object {
 public:
  using Self = BlendModeEffect;
  Ref<openfl::display::Shader> shader;
  PROPERTY(int, color) = 0;  // alpha is the strength of the effect

  void construct(const Ref<openfl::display::Shader>& shader, int color);
  virtual int set_color(int value);

 private:
  Ref<openfl::display::ShaderParameter> blendColor() const;
};

}  // namespace jivo::backend::shaders
