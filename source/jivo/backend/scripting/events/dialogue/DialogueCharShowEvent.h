#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events::dialogue {

// A portrait is to appear.
class DialogueCharShowEvent : public CancellableEvent {
 public:
  double x = 0;
  double y = 0;
  String animation;
  int lastAnimContext = 0;  // a DialogueCharAnimContext; POPIN: it is there already and stays as it is

  Ref<DialogueCharShowEvent> recycle(double x, double y, const String& animation, int lastAnimContext) {
    recycleBase();
    this->x = x;
    this->y = y;
    this->animation = animation;
    this->lastAnimContext = lastAnimContext;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events::dialogue
