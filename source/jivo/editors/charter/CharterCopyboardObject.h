#pragma once

#include "runtime/runtime.h"

namespace jivo::editors::charter {

// A copied note or event. Its step is relative to the first of all notes and events that were copied together.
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
