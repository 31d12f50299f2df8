#pragma once

#include "openfl/display/Shader.h"

namespace openfl::display {

// The base of shaders for pictures. In their sources "#pragma header" stands for the usual declarations
// and "#pragma body" for the usual drawing; a missing source draws plainly.
class GraphicsShader : public Shader {
 public:
  // Sources that were set before stay when none is given.
  void construct(const String& fragmentSource = {}, const String& vertexSource = {});
  String set_glFragmentSource(const String& value) override;
  String set_glVertexSource(const String& value) override;

 protected:
  struct Texts {
    const char* header;
    const char* body;
    const char* source;  // used when there is none
  };
  virtual const Texts& fragmentTexts() const;
  static const char* const fragmentDeclarations;
};

}  // namespace openfl::display
