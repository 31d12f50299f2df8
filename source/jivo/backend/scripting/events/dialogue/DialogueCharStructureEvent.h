#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"
#include "runtime/Xml.h"

namespace jivo::backend::scripting::events::dialogue {

// A portrait is about to be built. Sent first with its name, which selects the XML file, then again with the file's
// data.
class DialogueCharStructureEvent : public CancellableEvent {
 public:
  String name;
  String position;    // key of DialogueBox::positions
  Ref<Xml> charData;  // null until the file was read

  Ref<DialogueCharStructureEvent> recycle(const String& name, const String& position, const Ref<Xml>& charData) {
    recycleBase();
    this->name = name;
    this->position = position;
    this->charData = charData;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events::dialogue
