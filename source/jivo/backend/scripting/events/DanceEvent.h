#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class DanceEvent : public CancellableEvent {
 public:
  bool danced = false;  // whether the last dance was "danceLeft"

  Ref<DanceEvent> recycle(bool danced) {
    recycleBase();
    this->danced = danced;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
