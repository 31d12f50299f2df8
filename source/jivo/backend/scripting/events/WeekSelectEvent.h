// The story menu is about to start a week.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class WeekSelectEvent : public CancellableEvent {
 public:
  Value week;  // its record
  String difficulty;
  int weekID = 0;
  int difficultyID = 0;

  Ref<WeekSelectEvent> recycle(const Value& week, const String& difficulty, int weekID, int difficultyID) {
    recycleBase();
    this->week = week;
    this->difficulty = difficulty;
    this->weekID = weekID;
    this->difficultyID = difficultyID;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
