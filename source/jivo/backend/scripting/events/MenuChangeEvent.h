// A menu is about to select another entry: the one with the index "value".
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class MenuChangeEvent : public CancellableEvent {
 public:
  int oldValue = 0;
  int value = 0;
  int change = 0;  // the requested offset, usually -1 or 1
  bool playMenuSFX = true;

  Ref<MenuChangeEvent> recycle(int oldValue, int value, int change, bool playMenuSFX = true) {
    recycleBase();
    this->oldValue = oldValue;
    this->value = value;
    this->change = change;
    this->playMenuSFX = playMenuSFX;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
