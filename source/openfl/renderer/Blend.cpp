/*
 * Offers two ways to blend and decides which one a mode takes. needsBackdrop picks out the modes
 * that go through a shader, and applyBlend sets factors for the others, for colours already
 * multiplied by their alpha. The two GLSL sources form the program for the shader modes; the mode
 * numbers in compositeSource must match those that Renderer::drawOverBackdrop sends.
 */
#include "openfl/renderer/Blend.h"

#include <epoxy/gl.h>

namespace openfl::renderer {

bool needsBackdrop(BlendMode mode) {
  switch (mode) {
    case BlendMode::darken:
    case BlendMode::lighten:
    case BlendMode::invert:
    case BlendMode::difference:
    case BlendMode::overlay:
    case BlendMode::hardlight: return true;
    default: return false;
  }
}

void applyBlend(BlendMode mode) {
  GLenum source = GL_ONE, target = GL_ONE_MINUS_SRC_ALPHA;
  GLenum sourceAlpha = GL_ONE, targetAlpha = GL_ONE_MINUS_SRC_ALPHA, equation = GL_FUNC_ADD;
  switch (mode) {
    case BlendMode::add: target = GL_ONE; break;
    // Gives s * d + d * (1 - source alpha), so the transparent parts of an object leave the
    // backdrop as it is.
    case BlendMode::multiply: source = GL_DST_COLOR; break;
    case BlendMode::screen: target = GL_ONE_MINUS_SRC_COLOR; break;
    case BlendMode::subtract:
      target = GL_ONE;
      // Reverse subtraction computes target minus source; the plain one would subtract the
      // backdrop from the object.
      equation = GL_FUNC_REVERSE_SUBTRACT;
      break;
    case BlendMode::alpha:
      // The object's own colour is dropped, and only its alpha scales what is already there.
      source = sourceAlpha = GL_ZERO;
      target = targetAlpha = GL_SRC_ALPHA;
      break;
    case BlendMode::erase: source = sourceAlpha = GL_ZERO; break;
    default: break;
  }
  // The alpha channel is added in each mode, so subtract lowers the colours but not the target's
  // alpha.
  glBlendEquationSeparate(equation, GL_FUNC_ADD);
  glBlendFuncSeparate(source, target, sourceAlpha, targetAlpha);
}

const char* const compositeVertexSource = R"(#version 120
attribute vec4 openfl_Position;
attribute vec2 openfl_TextureCoord;
uniform mat4 openfl_Matrix;
uniform vec4 backdropArea;
varying vec2 coord;
varying vec2 below;
void main() {
  coord = openfl_TextureCoord;
  below = backdropArea.xy + openfl_TextureCoord * backdropArea.zw;
  gl_Position = openfl_Matrix * openfl_Position;
})";

// Blends two colours with premultiplied alpha. Most modes differ only in "both", the colour where object and backdrop
// overlap.
const char* const compositeSource = R"(#version 120
uniform sampler2D bitmap;
uniform sampler2D backdrop;
uniform int mode;
varying vec2 coord;
varying vec2 below;

vec3 hardlight(vec3 top, vec3 under) {
  return mix(2.0 * top * under, 1.0 - 2.0 * (1.0 - top) * (1.0 - under), step(0.5, top));
}

void main() {
  vec4 s = texture2D(bitmap, coord);
  vec4 d = texture2D(backdrop, below);
  vec3 top = s.a > 0.0 ? s.rgb / s.a : vec3(0.0);
  vec3 under = d.a > 0.0 ? d.rgb / d.a : vec3(0.0);
  vec3 both;
  if (mode == 0) both = min(top, under);
  else if (mode == 1) both = max(top, under);
  else if (mode == 2) both = abs(top - under);
  else if (mode == 3) both = hardlight(under, top);
  else if (mode == 4) both = hardlight(top, under);
  else {
    gl_FragColor = vec4(d.rgb * (1.0 - s.a) + (d.a - d.rgb) * s.a, d.a);
    return;
  }
  gl_FragColor = vec4(s.rgb * (1.0 - d.a) + d.rgb * (1.0 - s.a) + both * s.a * d.a,
                      s.a + d.a - s.a * d.a);
})";

}  // namespace openfl::renderer
