#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

// A character or a dialogue's portrait or box is about to play an animation.
class PlayAnimEvent : public CancellableEvent {
 public:
  String animName;
  Null<bool> force;  // null: the animation's default
  bool reverse = false;
  int startingFrame = 0;
  OPTIONAL String context;  // why the animation plays: "SING", "MISS", "DANCE", "LOCK"

  Ref<PlayAnimEvent> recycle(const String& animName, Null<bool> force, bool reverse, int startingFrame = 0,
                             const String& context = nullptr) {
    recycleBase();
    this->animName = animName;
    this->force = force;
    this->reverse = reverse;
    this->startingFrame = startingFrame;
    this->context = context;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
