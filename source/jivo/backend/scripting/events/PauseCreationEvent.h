// The pause menu is about to open with this music and these items.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class PauseCreationEvent : public CancellableEvent {
 public:
  String music;
  Array<String> options;

  Ref<PauseCreationEvent> recycle(const String& music, const Array<String>& options) {
    recycleBase();
    this->music = music;
    this->options = options;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
