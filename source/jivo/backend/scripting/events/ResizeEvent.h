// The window has a new size.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class ResizeEvent : public CancellableEvent {
 public:
  int width = 0;
  int height = 0;
  Null<int> oldWidth;  // null: not known
  Null<int> oldHeight;

  Ref<ResizeEvent> recycle(int width, int height, Null<int> oldWidth, Null<int> oldHeight) {
    recycleBase();
    this->width = width;
    this->height = height;
    this->oldWidth = oldWidth;
    this->oldHeight = oldHeight;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
