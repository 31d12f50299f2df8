/*
 * Error event with its own type name; fields and construct() come from ErrorEvent, while clone()
 * keeps the class of the copy.
 */
#pragma once

#include "openfl/events/ErrorEvent.h"

namespace openfl::events {

class IOErrorEvent : public ErrorEvent {
 public:
  static inline const String IO_ERROR = "ioError";

  Ref<Event> clone() override { return make<IOErrorEvent>(type, bubbles, cancelable, text, errorID); }
  String toString() override { return describe("IOErrorEvent", {{"text", text}, {"errorID", errorID}}); }
};

}  // namespace openfl::events
