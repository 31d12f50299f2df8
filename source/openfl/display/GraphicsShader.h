#pragma once

#include "openfl/display/Shader.h"

namespace openfl::display {

// Base class of shaders that draw bitmaps. In the sources, "#pragma header" is replaced by the standard declarations,
// and "#pragma body" by the standard drawing code. The default source draws without an effect.
class GraphicsShader : public Shader {
 public:
  // Null keeps the current source, if there is one.
  void construct(const String& fragmentSource = {}, const String& vertexSource = {});
  String set_glFragmentSource(const String& value) override;
  String set_glVertexSource(const String& value) override;

 protected:
  struct Texts {
    const char* header;
    const char* body;
    const char* source;  // default source, used if none is set
  };
  virtual const Texts& fragmentTexts() const;
  static const char* const fragmentDeclarations;
};

}  // namespace openfl::display
