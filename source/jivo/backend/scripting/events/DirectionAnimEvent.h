#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

// A character is about to sing, or to miss, a note of a lane.
class DirectionAnimEvent : public CancellableEvent {
 public:
  String animName;
  int direction = 0;
  String suffix;
  OPTIONAL String context;
  bool reversed = false;
  int frame = 0;
  Null<bool> force;

  Ref<DirectionAnimEvent> recycle(const String& animName, int direction, const String& suffix, const String& context,
                                  bool reversed, int frame, Null<bool> force) {
    recycleBase();
    this->animName = animName;
    this->direction = direction;
    this->suffix = suffix;
    this->context = context;
    this->reversed = reversed;
    this->frame = frame;
    this->force = force;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
