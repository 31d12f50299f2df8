/*
 * Hands scripts a character, an XML node and a name, all three replaced on each recycle().
 */
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"
#include "runtime/Xml.h"

namespace jivo::game {
class Character;
}

namespace jivo::backend::scripting::events {

// An element of a character's XML file was processed.
class CharacterNodeEvent : public CancellableEvent {
 public:
  Ref<game::Character> character;
  Ref<Xml> node;
  String name;

  Ref<CharacterNodeEvent> recycle(const Ref<game::Character>& character, const Ref<Xml>& node, const String& name) {
    // Must run for each reuse: otherwise a cancellation by a script would carry over to the next
    // node.
    recycleBase();
    this->character = character;
    this->node = node;
    this->name = name;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
