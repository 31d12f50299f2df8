#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"
#include "runtime/Xml.h"

namespace jivo::game {
class Character;
}

namespace jivo::backend::scripting::events {

// A character is about to be built from "xml", which scripts can replace.
class CharacterXMLEvent : public CancellableEvent {
 public:
  Ref<game::Character> character;
  Ref<Xml> xml;

  Ref<CharacterXMLEvent> recycle(const Ref<game::Character>& character, const Ref<Xml>& xml) {
    recycleBase();
    this->character = character;
    this->xml = xml;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
