// A state or sub-state is about to open or close. Scripts can cancel that, but a change of "substate" has no effect.
#pragma once

#include "flixel/FlxState.h"
#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class StateEvent : public CancellableEvent {
 public:
  Ref<flixel::FlxState> substate;

  Ref<StateEvent> recycle(const Ref<flixel::FlxState>& substate) {
    recycleBase();
    this->substate = substate;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
