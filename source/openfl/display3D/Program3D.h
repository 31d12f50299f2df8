#pragma once

#include <memory>

#include "openfl/renderer/Program.h"
#include "runtime/runtime.h"

namespace openfl::display3D {

// A compiled shader.
class Program3D : public Object {
 public:
  // Places by name; -1 for what the program doesn't have or the renderer fills in.
  int getUniformLocation(const String& name) const { return program ? program->find(name.view()) : -1; }
  int getAttributeLocation(const String& name) const;
  void dispose() { program = nullptr; }

  HIDDEN std::unique_ptr<renderer::Program> program;
};

}  // namespace openfl::display3D
