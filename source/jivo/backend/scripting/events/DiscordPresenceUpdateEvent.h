// The player's status is about to be published.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class DiscordPresenceUpdateEvent : public CancellableEvent {
 public:
  OPTIONAL Value presence;  // its record

  Ref<DiscordPresenceUpdateEvent> recycle(const Value& presence) {
    recycleBase();
    this->presence = presence;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
