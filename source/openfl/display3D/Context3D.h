#pragma once

#include "runtime/runtime.h"

namespace openfl::display3D {

class Program3D;

// The graphics context, shared by all stages.
class Context3D : public Object {
 public:
  // Compiled programs by source (vertex shader + fragment shader), so that shaders with equal sources share one
  // program.
  Map<String, Ref<Program3D>> __programs = Map<String, Ref<Program3D>>::make();
  String driverInfo;                  // name of the GPU
  int __glMemoryTotalAvailable = -1;  // OpenGL constant that queries the GPU's memory; -1 if not supported

  void construct();
  double totalMemory() const;  // of the GPU, in kilobytes; 0 if unknown

  // The context of the current renderer; null if there is none.
  HIDDEN static Ref<Context3D> current();
};

}  // namespace openfl::display3D
