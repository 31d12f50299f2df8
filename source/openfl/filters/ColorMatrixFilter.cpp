/*
 * Recolours an image in a single pass with a shader that multiplies each pixel by a 4 x 4 matrix
 * and adds an offset. prepare() splits the matrix into one uniform per row and one for the
 * offsets. It does so at every call, so changes to the matrix apply the next time the filter is
 * drawn.
 */
#include "openfl/filters/ColorMatrixFilter.h"

#include "openfl/display/GraphicsShader.h"

namespace openfl::filters {

// Textures have premultiplied alpha, but the matrix is defined for straight alpha: the shader divides by alpha first.
constexpr const char* colorSource = R"(#pragma header
uniform vec4 toRed;
uniform vec4 toGreen;
uniform vec4 toBlue;
uniform vec4 toAlpha;
uniform vec4 added;

void main() {
  vec4 color = texture2D(bitmap, openfl_TextureCoordv);
  if (color.a > 0.0) color.rgb /= color.a;
  vec4 next = clamp(vec4(dot(toRed, color), dot(toGreen, color), dot(toBlue, color), dot(toAlpha, color)) + added,
                    0.0, 1.0);
  gl_FragColor = vec4(next.rgb * next.a, next.a);
}
)";

ColorMatrixFilter::~ColorMatrixFilter() = default;

void ColorMatrixFilter::construct(const Array<double>& given) {
  // Without a matrix, uses the identity: each channel keeps its value, and the offsets are 0.
  matrix = given ? given : Array<double>{1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0};
}

display::Shader* ColorMatrixFilter::prepare(int) {
  // Created at the first use and kept for later calls.
  if (!shader_) shader_ = make<display::GraphicsShader>(colorSource);
  const auto set = [&](const char* name, const Array<double>& value) {
    shader_->data[name].to<Ref<display::ShaderParameter>>()->value = value.as<Value>();
  };
  // The numbers are stored row by row, so the offset of green, at(1, 4), is matrix[9]. There must
  // be 20 of them.
  const auto at = [&](int row, int column) { return matrix[row * 5 + column]; };
  const char* const rows[] = {"toRed", "toGreen", "toBlue", "toAlpha"};
  // The first four columns are factors and need no scaling. The fifth is divided by 255 below,
  // because colours in the shader range from 0 to 1: an offset of 51 becomes 0.2.
  for (int row = 0; row < 4; ++row) set(rows[row], {at(row, 0), at(row, 1), at(row, 2), at(row, 3)});
  set("added", {at(0, 4) / 255, at(1, 4) / 255, at(2, 4) / 255, at(3, 4) / 255});
  return shader_;
}

}  // namespace openfl::filters
