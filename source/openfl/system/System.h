#pragma once

#include "runtime/runtime.h"

namespace openfl::system {

struct TouchscreenType : Abstract {
  static constexpr int FINGER = 0;
  static constexpr int NONE = 1;
  static constexpr int STYLUS = 2;
};

class System : public Object {
 public:
  static double get_totalMemory() { return static_cast<double>(Heap::bytes()); }
  static void gc() { Heap::collect(); }
};

}  // namespace openfl::system
