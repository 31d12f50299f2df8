// Where the errors end that no listener, frame hook or callback caught.
#pragma once

#include "openfl/events/EventDispatcher.h"

namespace openfl::events {

class UncaughtErrorEvents : public EventDispatcher {
 public:
  // The one that reports go to; display objects offer it in their LoaderInfo.
  HIDDEN static const Ref<UncaughtErrorEvents>& ofProgram();
  // To the handlers, or to the log when there are none.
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
