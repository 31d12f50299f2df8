#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::game::cutscenes::dialogue {
class DialogueCharacter;
}

namespace jivo::backend::scripting::events::dialogue {

// The dialogue box is about to show the speaking character.
class DialogueBoxCharPopupEvent : public CancellableEvent {
 public:
  OPTIONAL Ref<game::cutscenes::dialogue::DialogueCharacter> char_;
  bool force = false;  // show the character again even if it is already visible

  Ref<DialogueBoxCharPopupEvent> recycle(OPTIONAL const Ref<game::cutscenes::dialogue::DialogueCharacter>& char_,
                                         bool force) {
    recycleBase();
    this->char_ = char_;
    this->force = force;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events::dialogue
