// A screen is about to be drawn.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class DrawEvent : public CancellableEvent {
 public:
  Ref<DrawEvent> recycle() {
    recycleBase();
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
