/*
 * Builds a shader that divides out alpha, applies the overlay formula to each channel, mixes by
 * uBlendColor.a and multiplies alpha back in.
 */
#include "jivo/backend/shaders/OverlayShader.h"

namespace jivo::backend::shaders {

// A blend channel of 0.5 is neutral: base 0.25 gives 2 * 0.25 * 0.5 = 0.25, and base 0.75 gives
// 0.75.
void OverlayShader::construct() {
  // Textures have premultiplied alpha, but blending needs straight alpha.
  FlxGraphicsShader::construct(R"(#pragma header

uniform vec4 uBlendColor;

float overlay(float base, float blend) {
  return base <= 0.5 ? 2.0 * base * blend : 1.0 - 2.0 * (1.0 - base) * (1.0 - blend);
}

void main() {
  vec4 base = texture2D(bitmap, openfl_TextureCoordv);
  if (base.a > 0.0) {
    vec3 color = base.rgb / base.a;
    vec3 blended = vec3(overlay(color.r, uBlendColor.r), overlay(color.g, uBlendColor.g), overlay(color.b, uBlendColor.b));
    base.rgb = mix(color, blended, uBlendColor.a) * base.a;
  }
  gl_FragColor = base;
}
)"_s);
  uBlendColor = data["uBlendColor"_s].to<Ref<openfl::display::ShaderParameter>>();
}

}  // namespace jivo::backend::shaders
