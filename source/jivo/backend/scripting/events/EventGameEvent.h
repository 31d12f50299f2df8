// An event of the chart fires.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class EventGameEvent : public CancellableEvent {
 public:
  Value event;  // its record: name, time, params

  Ref<EventGameEvent> recycle(const Value& event) {
    recycleBase();
    this->event = event;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
