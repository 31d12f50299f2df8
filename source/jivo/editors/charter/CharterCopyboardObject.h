#pragma once

#include "runtime/runtime.h"

namespace jivo::editors::charter {

// What was copied. Steps count from the first one copied.
class CharterCopyboardObject : public EnumValue {
 public:
  enum Kind { kNote, kEvent };

  static Ref<CharterCopyboardObject> CNote(double step, int id, int strumLine, double susLength, int type) {
    return value<CharterCopyboardObject>(kNote, step, id, strumLine, susLength, type);
  }
  static Ref<CharterCopyboardObject> CEvent(double step, const Value& events) {
    return value<CharterCopyboardObject>(kEvent, step, events);
  }
};

}  // namespace jivo::editors::charter
