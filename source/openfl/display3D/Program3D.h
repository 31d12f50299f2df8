#pragma once

#include <memory>

#include "openfl/renderer/Program.h"
#include "runtime/runtime.h"

namespace openfl::display3D {

// Compiled and linked shader program.
class Program3D : public Object {
 public:
  // getUniformLocation() returns the index in program->uniforms(), which doesn't contain the uniforms that the renderer
  // sets. getAttributeLocation() returns OpenGL's location. Both return -1 for an unknown name.
  int getUniformLocation(const String& name) const { return program ? program->find(name.view()) : -1; }
  int getAttributeLocation(const String& name) const;
  void dispose() { program = nullptr; }

  HIDDEN std::unique_ptr<renderer::Program> program;
};

}  // namespace openfl::display3D
