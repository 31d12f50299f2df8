// Which keys of a strum line's player are held, pressed or released in this frame, by lane. Scripts can change or
// replace the lists.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::game {
class StrumLine;
}

namespace jivo::backend::scripting::events {

class InputSystemEvent : public CancellableEvent {
 public:
  OPTIONAL Array<bool> pressed;
  OPTIONAL Array<bool> justPressed;
  OPTIONAL Array<bool> justReleased;
  Ref<game::StrumLine> strumLine;
  int strumLineID = 0;

  Ref<InputSystemEvent> recycle(const Array<bool>& pressed, const Array<bool>& justPressed,
                                const Array<bool>& justReleased, const Ref<game::StrumLine>& strumLine,
                                int strumLineID) {
    recycleBase();
    this->pressed = pressed;
    this->justPressed = justPressed;
    this->justReleased = justReleased;
    this->strumLine = strumLine;
    this->strumLineID = strumLineID;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
