// A receptor was created, and is about to get its graphics.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::game {
class Strum;
}

namespace jivo::backend::scripting::events {

class StrumCreationEvent : public CancellableEvent {
 public:
  bool __doAnimation = true;  // slide and fade the receptor in
  Ref<game::Strum> strum;
  int player = 0;   // index of its strum line
  int strumID = 0;  // lane
  String animPrefix;
  String sprite = "game/notes/default";

  Ref<StrumCreationEvent> recycle(const Ref<game::Strum>& strum, int player, int strumID, const String& animPrefix,
                                  const String& sprite = "game/notes/default") {
    recycleBase();
    this->strum = strum;
    this->player = player;
    this->strumID = strumID;
    this->animPrefix = animPrefix;
    this->sprite = sprite;
    __doAnimation = true;
    return this;
  }

  void cancelAnimation() { __doAnimation = false; }
  void preventAnimation() { cancelAnimation(); }
};

}  // namespace jivo::backend::scripting::events
