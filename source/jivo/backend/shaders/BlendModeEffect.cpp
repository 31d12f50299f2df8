/*
 * Splits a packed ARGB integer into four floats in the shader's uBlendColor parameter each time
 * the colour is set.
 */
#include "jivo/backend/shaders/BlendModeEffect.h"

namespace jivo::backend::shaders {

using openfl::display::ShaderParameter;

void BlendModeEffect::construct(const Ref<openfl::display::Shader>& shader, int color) {
  this->shader = shader;
  // Must come before the colour assignment, whose setter fills this array.
  blendColor()->value = Array<Value>::make();
  this->color = color;
}

int BlendModeEffect::set_color(int value) {
  Array<Value>& parts = blendColor()->value;
  int at = 0;
  // Order is red, green, blue, alpha: 0x80FF0000 becomes 1, 0, 0, about 0.502.
  for (const int shift : {16, 8, 0, 24}) parts.set(at++, (value >> shift & 255) / 255.0);
  return color.value = value;
}

Ref<ShaderParameter> BlendModeEffect::blendColor() const {
  return shader->data["uBlendColor"_s].to<Ref<ShaderParameter>>();
}

}  // namespace jivo::backend::shaders
