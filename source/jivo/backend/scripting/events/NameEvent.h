// An entry of a menu was chosen. What happens then follows the name.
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
