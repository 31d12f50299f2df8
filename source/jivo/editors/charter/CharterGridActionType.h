#pragma once

#include "runtime/runtime.h"

namespace jivo::editors::charter {

// What the mouse is doing on the grid.
struct CharterGridActionType : Abstract {
  static constexpr int NONE = 0;
  static constexpr int BOX_SELECTION = 1;
  static constexpr int NOTE_DRAG = 2;
  // The mouse button was pressed outside of the grid, for example on a menu. Still set in the frame in which the button
  // is released.
  static constexpr int INVALID_DRAG = 3;
  static constexpr int SUSTAIN_DRAG = 4;
  static constexpr int DELETE_SELECTION = 5;  // the right button deletes the notes that the mouse crosses
};

}  // namespace jivo::editors::charter
