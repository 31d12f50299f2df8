#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"
#include "runtime/Xml.h"

namespace jivo::backend::scripting::events::dialogue {

// A dialogue was read. It is played from the element that "dialogueData" holds afterwards.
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
