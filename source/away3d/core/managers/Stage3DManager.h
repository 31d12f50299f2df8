#pragma once

#include "runtime/runtime.h"

namespace openfl::display {
class Stage;
}

namespace away3d::core::managers {

// Counts the reserved slots of Stage::stage3Ds, which limit the number of 3D views. A view reserves a slot when it is
// first added to the stage, and keeps the slot until it is disposed of.
class Stage3DManager : public Object {
 public:
  static inline int numProxySlotsUsed = 0;
  HIDDEN static bool reserveSlot(openfl::display::Stage* stage);  // false if no slot is free
};

}  // namespace away3d::core::managers
