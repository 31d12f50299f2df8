// A receptor stands in its place and is about to be given its looks.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::game {
class Strum;
}

namespace jivo::backend::scripting::events {

class StrumCreationEvent : public CancellableEvent {
 public:
  bool __doAnimation = true;  // it drops in
  Ref<game::Strum> strum;
  int player = 0;   // place of its line
  int strumID = 0;  // its lane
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
