#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"
#include "runtime/Xml.h"

namespace jivo::game {
class Stage;
}

namespace jivo::backend::scripting::events {

// An element of a stage's XML file was processed. Its properties are then applied to "sprite", which scripts can
// replace.
class StageNodeEvent : public CancellableEvent {
 public:
  Ref<game::Stage> stage;
  Ref<Xml> node;
  OPTIONAL Value sprite;
  String name;

  Ref<StageNodeEvent> recycle(const Ref<game::Stage>& stage, const Ref<Xml>& node, const Value& sprite,
                              const String& name) {
    recycleBase();
    this->stage = stage;
    this->node = node;
    this->sprite = sprite;
    this->name = name;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
