#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events::dialogue {

// A portrait is about to be shown.
class DialogueCharShowEvent : public CancellableEvent {
 public:
  double x = 0;
  double y = 0;
  String animation;
  int lastAnimContext = 0;  // a DialogueCharAnimContext; POPIN: already shown, nothing happens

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
