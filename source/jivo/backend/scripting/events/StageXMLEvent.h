#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"
#include "runtime/Xml.h"

namespace jivo::game {
class Stage;
}

namespace jivo::backend::scripting::events {

// A stage is about to be built from the elements in "elems". Sent again when the stage is complete.
class StageXMLEvent : public CancellableEvent {
 public:
  Ref<game::Stage> stage;
  Ref<Xml> xml;
  Array<Ref<Xml>> elems;

  Ref<StageXMLEvent> recycle(const Ref<game::Stage>& stage, const Ref<Xml>& xml, const Array<Ref<Xml>>& elems) {
    recycleBase();
    this->stage = stage;
    this->xml = xml;
    this->elems = elems;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
