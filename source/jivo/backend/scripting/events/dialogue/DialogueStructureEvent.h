#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"
#include "runtime/Xml.h"

namespace jivo::backend::scripting::events::dialogue {

// A dialogue is about to be played from "dialogueData", which scripts can replace.
class DialogueStructureEvent : public CancellableEvent {
 public:
  Ref<Xml> dialogueData;

  Ref<DialogueStructureEvent> recycle(const Ref<Xml>& dialogueData) {
    recycleBase();
    this->dialogueData = dialogueData;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events::dialogue
