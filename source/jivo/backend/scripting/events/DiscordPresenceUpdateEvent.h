// The player's Discord status is about to be updated.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class DiscordPresenceUpdateEvent : public CancellableEvent {
 public:
  OPTIONAL Value presence;  // record, see DiscordUtil::changePresenceAdvanced; null: no update

  Ref<DiscordPresenceUpdateEvent> recycle(const Value& presence) {
    recycleBase();
    this->presence = presence;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
