#pragma once

#include "jivo/backend/MusicBeatSubstate.h"

namespace jivo::options::keybinds {

// Waits for the next key. Escape alone means none; a right click or a gamepad's way back leaves all as it was.
class ChangeKeybindSubState : public backend::MusicBeatSubstate {
 public:
  using Self = ChangeKeybindSubState;
  void construct(const Function& callback, const Function& cancelCallback);

  Function callback;  // called with the key
  Function cancelCallback;
  bool stillPressed = true;  // the key that opened it

  void update(double elapsed) override;
};

}  // namespace jivo::options::keybinds
