#pragma once

#include "jivo/backend/MusicBeatSubstate.h"

namespace jivo::options::keybinds {

// Waits for the key to bind. Escape without Shift removes the old key; a right click or a gamepad's back button changes
// nothing.
class ChangeKeybindSubState : public backend::MusicBeatSubstate {
 public:
  using Self = ChangeKeybindSubState;
  void construct(const Function& callback, const Function& cancelCallback);

  Function callback;  // called with the code of the pressed key
  Function cancelCallback;
  bool stillPressed = true;  // the key that opened this sub-state is still down

  void update(double elapsed) override;
};

}  // namespace jivo::options::keybinds
