#pragma once

#include "openfl/display/Shader.h"

namespace openfl::display {

// The base of shaders for pictures. In their sources "#pragma header" stands for the usual declarations
// and "#pragma body" for the usual drawing; a missing source draws plainly.
class HIDDEN GraphicsShader : public Shader {
 public:
  void construct(const String& fragmentSource = {}, const String& vertexSource = {});
  String set_glFragmentSource(const String& value) override;
  String set_glVertexSource(const String& value) override;
};

}  // namespace openfl::display
