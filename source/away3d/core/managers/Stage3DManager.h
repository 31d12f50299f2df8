#pragma once

#include "runtime/runtime.h"

namespace openfl::display {
class Stage;
}

namespace away3d::core::managers {

// Which of the stage's places for 3D views are taken. A view keeps its own until it is disposed of.
class Stage3DManager : public Object {
 public:
  static inline int numProxySlotsUsed = 0;
  HIDDEN static bool take(openfl::display::Stage* stage);  // false when all are
};

}  // namespace away3d::core::managers
