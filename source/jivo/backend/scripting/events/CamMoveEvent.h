// The camera is about to move to "position". Scripts change the point's x and y; a new point in its place is ignored.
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
  Ref<game::StrumLine> strumLine;  // strum line that the camera follows
  int focusedCharacters = 0;       // number of visible characters; "position" is the average of their camera positions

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
