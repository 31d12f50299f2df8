#pragma once

#include "runtime/runtime.h"

namespace openfl::display {

// Slot for one 3D view: Stage::stage3Ds limits their number.
class Stage3D : public Object {
 public:
  void construct() {}
};

}  // namespace openfl::display
