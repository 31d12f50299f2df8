#pragma once

#include "runtime/runtime.h"

namespace openfl::display {

// Slot for one 3D view. The number of slots in Stage::stage3Ds limits the number of 3D views.
class Stage3D : public Object {
 public:
  void construct() {}
};

}  // namespace openfl::display
