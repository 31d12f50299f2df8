// Where the camera is about to look. The point is the sender's own and only lent.
#pragma once

#include "flixel/math/FlxBasePoint.h"
#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::game {
class StrumLine;
}

namespace jivo::backend::scripting::events {

class CamMoveEvent : public CancellableEvent {
 public:
  Ref<flixel::math::FlxBasePoint> position;
  Ref<game::StrumLine> strumLine;  // that it follows
  int focusedCharacters = 0;       // whose middle the point is

  Ref<CamMoveEvent> recycle(const Ref<flixel::math::FlxBasePoint>& position, const Ref<game::StrumLine>& strumLine,
                            int focusedCharacters) {
    recycleBase();
    this->position = position;
    this->strumLine = strumLine;
    this->focusedCharacters = focusedCharacters;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
