#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::game::cutscenes::dialogue {
class DialogueCharacter;
}

namespace jivo::backend::scripting::events::dialogue {

// The box is about to show who speaks.
class DialogueBoxCharPopupEvent : public CancellableEvent {
 public:
  OPTIONAL Ref<game::cutscenes::dialogue::DialogueCharacter> char_;
  bool force = false;  // also when it is there already

  Ref<DialogueBoxCharPopupEvent> recycle(OPTIONAL const Ref<game::cutscenes::dialogue::DialogueCharacter>& char_,
                                         bool force) {
    recycleBase();
    this->char_ = char_;
    this->force = force;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events::dialogue
