// The receptors are about to be created, "amount" for each strum line. Sent again afterwards, even if a script
// cancelled it to create its own receptors.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class AmountEvent : public CancellableEvent {
 public:
  int amount = 0;
  bool halvernUsersComplained = true;  // not used by the engine

  Ref<AmountEvent> recycle(int amount, bool halvernUsersComplained = true) {
    recycleBase();
    this->amount = amount;
    this->halvernUsersComplained = halvernUsersComplained;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
