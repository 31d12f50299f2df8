#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"
#include "runtime/Xml.h"

namespace jivo::backend::scripting::events::dialogue {

// A dialogue box is about to be built. Sent first with its name, which selects the XML file, then again with the file's
// data.
class DialogueBoxStructureEvent : public CancellableEvent {
 public:
  String name;
  String textTypeSFX;        // path of the sound that plays while the text appears
  Ref<Xml> dialogueBoxData;  // null until the file was read

  Ref<DialogueBoxStructureEvent> recycle(const String& name, const String& textTypeSFX,
                                         const Ref<Xml>& dialogueBoxData) {
    recycleBase();
    this->name = name;
    this->textTypeSFX = textTypeSFX;
    this->dialogueBoxData = dialogueBoxData;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events::dialogue
