#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::shaders {

// Texts that replace "#pragma header" and "#pragma body", and the default sources of shaders. Mods rely on every name
// that is declared here.
class ShaderTemplates : public Object {
 public:
  static const String fragHeader;
  static const String fragBody;
  static const String vertHeader;
  static const String vertBody;
  static const String defaultVertexSource;
  static const String defaultFragmentSource;
};

}  // namespace jivo::backend::shaders
