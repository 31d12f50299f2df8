/*
 * Extends a text event with a numeric error code, which is carried along when the event is cloned
 * or printed.
 */
#pragma once

#include "openfl/events/TextEvent.h"

namespace openfl::events {

class ErrorEvent : public TextEvent {
 public:
  static inline const String ERROR = "error";
  int errorID = 0;

  void construct(const String& type, bool bubbles = false, bool cancelable = false, const String& text = "",
                 int id = 0) {
    TextEvent::construct(type, bubbles, cancelable, text);
    errorID = id;
  }
  // Unlike Event::clone(), this doesn't copy the target, currentTarget or phase.
  Ref<Event> clone() override { return make<ErrorEvent>(type, bubbles, cancelable, text, errorID); }
  String toString() override { return describe("ErrorEvent", {{"text", text}, {"errorID", errorID}}); }
};

}  // namespace openfl::events
