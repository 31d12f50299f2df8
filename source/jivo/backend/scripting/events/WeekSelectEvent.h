// The story menu is about to start a week.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class WeekSelectEvent : public CancellableEvent {
 public:
  Record week;
  String difficulty;
  int weekID = 0;
  int difficultyID = 0;

  // Overwrites every field declared here, so a reused event carries nothing over from an earlier
  // week. A field added to this class must be assigned here too.
  Ref<WeekSelectEvent> recycle(const Record& week, const String& difficulty, int weekID, int difficultyID) {
    recycleBase();
    this->week = week;
    this->difficulty = difficulty;
    this->weekID = weekID;
    this->difficultyID = difficultyID;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
