// A chart event is about to be executed.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class EventGameEvent : public CancellableEvent {
 public:
  Value event;  // record with name, time and params

  Ref<EventGameEvent> recycle(const Value& event) {
    recycleBase();
    this->event = event;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
