/*
 * Event that carries a status number, which construct() stores unchecked and toString() shows.
 */
#pragma once

#include "openfl/events/Event.h"

namespace openfl::events {

class HTTPStatusEvent : public Event {
 public:
  static inline const String HTTP_STATUS = "httpStatus";
  // Stays 0 if the sender passes no status to construct().
  int status = 0;

  void construct(const String& type, bool bubbles = false, bool cancelable = false, int status = 0) {
    Event::construct(type, bubbles, cancelable);
    this->status = status;
  }
  Ref<Event> clone() override { return make<HTTPStatusEvent>(type, bubbles, cancelable, status); }
  String toString() override { return describe("HTTPStatusEvent", {{"status", status}}); }
};

}  // namespace openfl::events
