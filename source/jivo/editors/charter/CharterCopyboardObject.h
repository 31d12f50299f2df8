#pragma once

#include "runtime/runtime.h"

namespace jivo::editors::charter {

// What was copied. Steps count from the first one copied.
class CharterCopyboardObject : public EnumValue {
 public:
  static Ref<CharterCopyboardObject> CNote(double step, int id, int strumLine, double susLength, int type) {
    return value<CharterCopyboardObject>(0, step, id, strumLine, susLength, type);
  }
  static Ref<CharterCopyboardObject> CEvent(double step, const Value& events) {
    return value<CharterCopyboardObject>(1, step, events);
  }
};

}  // namespace jivo::editors::charter
