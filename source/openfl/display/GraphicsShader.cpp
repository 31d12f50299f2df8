/*
 * Builds the GLSL sources of shaders that draw bitmaps. Each setter takes the given source, or a
 * default one for null, passes it through expand() with the header and body of its stage, and
 * hands the result to Shader. The vertex code sends alpha, colour transform and texture position
 * to the fragment code through varyings, so the texts of both stages must be changed together.
 * construct() settles both sources before it calls Shader::construct().
 */
#include "openfl/display/GraphicsShader.h"

namespace openfl::display {

namespace {

constexpr const char* vertexHeader = R"(
attribute float openfl_Alpha;
attribute vec4 openfl_ColorMultiplier;
attribute vec4 openfl_ColorOffset;
attribute vec4 openfl_Position;
attribute vec2 openfl_TextureCoord;

varying float openfl_Alphav;
varying vec4 openfl_ColorMultiplierv;
varying vec4 openfl_ColorOffsetv;
varying vec2 openfl_TextureCoordv;

uniform mat4 openfl_Matrix;
uniform bool openfl_HasColorTransform;
uniform vec2 openfl_TextureSize;
)";

// An offset of 255 becomes 1.0, the scale on which the fragment code adds it to the colour.
// Without a colour transform, the two colour varyings stay unset; the fragment code reads them
// only under the same flag.
constexpr const char* vertexBody = R"(
openfl_Alphav = openfl_Alpha;
openfl_TextureCoordv = openfl_TextureCoord;
if (openfl_HasColorTransform) {
  openfl_ColorMultiplierv = openfl_ColorMultiplier;
  openfl_ColorOffsetv = openfl_ColorOffset / 255.0;
}
gl_Position = openfl_Matrix * openfl_Position;
)";

// Textures have premultiplied alpha, but colour transforms are defined for straight alpha: the shader divides by alpha
// first.
constexpr const char* fragmentBody = R"(
vec4 color = texture2D(bitmap, openfl_TextureCoordv);
if (color.a == 0.0) {
  gl_FragColor = vec4(0.0);
} else if (openfl_HasColorTransform) {
  color = vec4(color.rgb / color.a, color.a);
  color = clamp(openfl_ColorOffsetv + color * vec4(openfl_ColorMultiplierv.rgb, 1.0), 0.0, 1.0);
  gl_FragColor = vec4(color.rgb * color.a, color.a) * openfl_Alphav;
} else {
  gl_FragColor = color * openfl_Alphav;
}
)";

constexpr const char* plainSource = R"(#pragma header

void main(void) {
  #pragma body
}
)";

}  // namespace

// The varyings must match those of vertexHeader in name and type, or the program does not link.
const char* const GraphicsShader::fragmentDeclarations = R"(
varying float openfl_Alphav;
varying vec4 openfl_ColorMultiplierv;
varying vec4 openfl_ColorOffsetv;
varying vec2 openfl_TextureCoordv;

uniform bool openfl_HasColorTransform;
uniform vec2 openfl_TextureSize;
uniform sampler2D bitmap;
)";

void GraphicsShader::construct(const String& fragmentSource, const String& vertexSource) {
  // With null and no source set yet, the setter still has to run, since it turns null into the
  // default source.
  if (fragmentSource || !__glFragmentSource) set_glFragmentSource(fragmentSource);
  if (vertexSource || !__glVertexSource) set_glVertexSource(vertexSource);
  Shader::construct();
  __isGenerated = true;
}

const GraphicsShader::Texts& GraphicsShader::fragmentTexts() const {
  static const Texts texts{fragmentDeclarations, fragmentBody, plainSource};
  return texts;
}

String GraphicsShader::set_glFragmentSource(const String& value) {
  // Asking the virtual function lets a subclass supply its own header, body and default source
  // without overriding this setter.
  const Texts& texts = fragmentTexts();
  return Shader::set_glFragmentSource(expand(value ? value : texts.source, texts.header, texts.body));
}

String GraphicsShader::set_glVertexSource(const String& value) {
  return Shader::set_glVertexSource(expand(value ? value : plainSource, vertexHeader, vertexBody));
}

}  // namespace openfl::display
