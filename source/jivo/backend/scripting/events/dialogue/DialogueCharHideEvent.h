#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events::dialogue {

// A portrait is about to be hidden.
class DialogueCharHideEvent : public CancellableEvent {
 public:
  String animation;
  int lastAnimContext = 0;  // a DialogueCharAnimContext; POPOUT: already hidden, nothing happens

  Ref<DialogueCharHideEvent> recycle(const String& animation, int lastAnimContext) {
    recycleBase();
    this->animation = animation;
    this->lastAnimContext = lastAnimContext;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events::dialogue
