// Dispatches an event for each error that no listener, frame hook or callback has caught.
#pragma once

#include "openfl/events/EventDispatcher.h"

namespace openfl::events {

class UncaughtErrorEvents : public EventDispatcher {
 public:
  // The instance that report() uses. Scripts get it from the loaderInfo of a display object.
  HIDDEN static const Ref<UncaughtErrorEvents>& ofProgram();
  // Calls the handlers, or logs the error if there are none.
  HIDDEN static void report(const Value& error);
  template <class Work>
  static void guard(Work&& work) {
    try {
      work();
    } catch (...) {
      report(currentErrorValue());
    }
  }
};

}  // namespace openfl::events
