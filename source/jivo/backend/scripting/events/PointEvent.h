// The camera position for a character was computed. Scripts can change it.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class PointEvent : public CancellableEvent {
 public:
  double x = 0;
  double y = 0;

  Ref<PointEvent> recycle(double x, double y) {
    recycleBase();
    this->x = x;
    this->y = y;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
