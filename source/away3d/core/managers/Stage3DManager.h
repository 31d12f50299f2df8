#pragma once

#include "runtime/runtime.h"

namespace openfl::display {
class Stage;
}

namespace away3d::core::managers {

// Counts the slots for 3D views that are in use. A view keeps its slot until it is disposed of.
class Stage3DManager : public Object {
 public:
  static inline int numProxySlotsUsed = 0;
  HIDDEN static bool reserveSlot(openfl::display::Stage* stage);  // false if no slot is free
};

}  // namespace away3d::core::managers
