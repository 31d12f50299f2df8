// For events that have no class of their own.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class DynamicEvent : public CancellableEvent {
 public:
  // The values have no fixed meaning here: sender and scripts must agree on what each position
  // holds.
  OPTIONAL Value value1;
  OPTIONAL Value value2;
  OPTIONAL Value value3;
  OPTIONAL Value value4;
  OPTIONAL Value value5;

  // Omitted arguments also overwrite their fields, so nothing is left of the previous event:
  // recycle(a, b) empties value3 to value5.
  Ref<DynamicEvent> recycle(const Value& value1 = {}, const Value& value2 = {}, const Value& value3 = {},
                            const Value& value4 = {}, const Value& value5 = {}) {
    recycleBase();
    this->value1 = value1;
    this->value2 = value2;
    this->value3 = value3;
    this->value4 = value4;
    this->value5 = value5;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
