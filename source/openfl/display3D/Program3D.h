#pragma once

#include <memory>

#include "openfl/renderer/Program.h"
#include "runtime/runtime.h"

namespace openfl::display3D {

// A compiled shader.
class HIDDEN Program3D : public Object {
 public:
  // By name; -1 for what the program doesn't have.
  int getUniformLocation(const String& name) const;
  int getAttributeLocation(const String& name) const;
  void dispose() { program = nullptr; }

  HIDDEN std::unique_ptr<renderer::Program> program;
};

}  // namespace openfl::display3D
