#pragma once

#include "openfl/display/Shader.h"

namespace jivo::backend::shaders {

// Hands a colour to a shader that declares "uniform vec4 uBlendColor", such as OverlayShader.
class BlendModeEffect : public Object {
 public:
  using Self = BlendModeEffect;
  Ref<openfl::display::Shader> shader;
  PROPERTY(int, color) = 0;  // its alpha says how much of the effect is seen

  void construct(const Ref<openfl::display::Shader>& shader, int color);
  virtual int set_color(int value);

 private:
  Ref<openfl::display::ShaderParameter> blendColor() const;
};

}  // namespace jivo::backend::shaders
