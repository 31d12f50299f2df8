/*
 * Error event that carries the thrown value itself, so handlers can examine it whatever its type.
 */
#pragma once

#include "openfl/events/ErrorEvent.h"

namespace openfl::events {

class UncaughtErrorEvent : public ErrorEvent {
 public:
  static inline const String UNCAUGHT_ERROR = "uncaughtError";
  // The value that was thrown, of any type.
  Value error;

  // Passes no text or error number to ErrorEvent: the details are only in "error". Bubbles and can
  // be cancelled by default.
  void construct(const String& type, bool bubbles = true, bool cancelable = true, const Value& error = nullptr) {
    ErrorEvent::construct(type, bubbles, cancelable);
    this->error = error;
  }
  Ref<Event> clone() override { return make<UncaughtErrorEvent>(type, bubbles, cancelable, error); }
  String toString() override { return describe("UncaughtErrorEvent", {{"error", error}}); }
};

}  // namespace openfl::events
