#pragma once

#include <memory>

#include "openfl/renderer/Program.h"
#include "runtime/runtime.h"

namespace openfl::display3D {

// Compiled and linked shader program.
class Program3D : public Object {
 public:
  // Uniforms: the index in program->uniforms(), which doesn't contain those that the renderer sets. Attributes:
  // OpenGL's location. -1 if there is none of this name.
  int getUniformLocation(const String& name) const { return program ? program->find(name.view()) : -1; }
  int getAttributeLocation(const String& name) const;
  void dispose() { program = nullptr; }

  HIDDEN std::unique_ptr<renderer::Program> program;
};

}  // namespace openfl::display3D
