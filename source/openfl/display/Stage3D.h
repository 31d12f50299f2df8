#pragma once

#include "runtime/runtime.h"

namespace openfl::display {

// Room for one 3D view.
class Stage3D : public Object {
 public:
  void construct() {}
};

}  // namespace openfl::display
