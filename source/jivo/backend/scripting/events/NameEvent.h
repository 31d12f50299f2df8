// A menu item was chosen. If a script changes "name", the item of that name is run instead.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class NameEvent : public CancellableEvent {
 public:
  String name;

  Ref<NameEvent> recycle(const String& name) {
    recycleBase();
    this->name = name;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
