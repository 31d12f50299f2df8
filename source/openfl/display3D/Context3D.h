#pragma once

#include "runtime/runtime.h"

namespace openfl::display3D {

class Program3D;

// The graphics card of a stage.
class HIDDEN Context3D : public Object {
 public:
  // Programs by their complete texts, vertex before fragment: equal shaders share one.
  Map<String, Ref<Program3D>> __programs = Map<String, Ref<Program3D>>::make();
  String driverInfo;  // the card's name
  int __glMemoryTotalAvailable = -1;  // OpenGL's id of the question for its memory, -1 when it can't say

  void construct();
  // In kilobytes; 0 when the card doesn't tell.
  double totalMemory() const;
};

}  // namespace openfl::display3D
