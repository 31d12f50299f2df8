#pragma once

#include "runtime/runtime.h"

namespace openfl::system {

struct TouchscreenType : Abstract {
  static constexpr int FINGER = 0, NONE = 1, STYLUS = 2;
};

class System : public Object {
 public:
  // Memory that objects and strings use, in bytes.
  STATIC_READER(double, totalMemory);
  static double get_totalMemory() { return static_cast<double>(Heap::bytes()); }
  static void gc() { Heap::collect(); }
};

}  // namespace openfl::system
