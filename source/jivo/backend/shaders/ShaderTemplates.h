#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::shaders {

// GLSL code that replaces "#pragma header" and "#pragma body", and the default sources of shaders. Mods rely on every
// name that this code declares.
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
