/*
 * Extends the fragment texts of GraphicsShader with a texture function that applies tint and
 * alpha, and passes the drawn area to shaders that declare _camSize.
 */
#include "flixel/graphics/tile/FlxGraphicsShader.h"

#include <string>

namespace flixel::graphics::tile {

using openfl::display::ShaderParameter;

void FlxGraphicsShader::setCamSize(double x, double y, double width, double height) {
  const Ref<ShaderParameter> size = data["_camSize"_s].to<Ref<ShaderParameter>>();
  if (!size) return;
  if (!size->value) size->value = Array<Value>::make();
  int at = 0;
  for (const double number : {x, y, width, height}) size->value.set(at++, number);
}

const FlxGraphicsShader::Texts& FlxGraphicsShader::fragmentTexts() const {
  // The string is static because "texts" below is given its c_str() pointer, which must stay
  // valid. In the shader, colours are premultiplied: the tint is applied after a division by
  // alpha, and the early return for alpha 0 prevents a division by zero.
  static const std::string header = std::string(fragmentDeclarations) + R"(
uniform bool hasTransform;
uniform bool hasColorTransform;

vec4 flixel_texture2D(sampler2D bitmap, vec2 coord) {
  vec4 color = texture2D(bitmap, coord);
  if (!hasTransform) return color;
  if (color.a == 0.0) return vec4(0.0);
  if (!hasColorTransform) return color * openfl_Alphav;
  color = vec4(color.rgb / color.a, color.a);
  color = clamp(openfl_ColorOffsetv + color * openfl_ColorMultiplierv, 0.0, 1.0);
  return vec4(color.rgb * color.a, color.a) * openfl_Alphav;
}
)";
  static const Texts texts{header.c_str(), GraphicsShader::fragmentTexts().body, R"(#pragma header

void main(void) {
  gl_FragColor = flixel_texture2D(bitmap, openfl_TextureCoordv);
}
)"};
  return texts;
}

}  // namespace flixel::graphics::tile
