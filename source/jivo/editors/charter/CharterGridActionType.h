#pragma once

#include "runtime/runtime.h"

namespace jivo::editors::charter {

// What the mouse is doing on the grid.
struct CharterGridActionType : Abstract {
  static constexpr int NONE = 0;
  static constexpr int BOX_SELECTION = 1;
  static constexpr int NOTE_DRAG = 2;
  static constexpr int INVALID_DRAG = 3;  // nothing until the button is let go
  static constexpr int SUSTAIN_DRAG = 4;
  static constexpr int DELETE_SELECTION = 5;  // what the mouse sweeps over, with the right button
};

}  // namespace jivo::editors::charter
