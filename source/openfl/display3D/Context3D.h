#pragma once

#include "runtime/runtime.h"

namespace openfl::display3D {

class Program3D;

// The graphics card of a stage.
class Context3D : public Object {
 public:
  // Programs by their complete texts, vertex before fragment: equal shaders share one.
  Map<String, Ref<Program3D>> __programs = Map<String, Ref<Program3D>>::make();
  String driverInfo;                  // the card's name
  int __glMemoryTotalAvailable = -1;  // OpenGL's number of the question for its memory, -1 when it can't say

  void construct();
  double totalMemory() const;  // in kilobytes; 0 when the card doesn't tell

  // Of the renderer at work; null without one.
  HIDDEN static Ref<Context3D> current();
};

}  // namespace openfl::display3D
