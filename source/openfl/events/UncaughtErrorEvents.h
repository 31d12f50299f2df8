// Where the errors end that no listener, frame hook or callback caught. There is one object of this
// kind in use: that of the root's LoaderInfo.
#pragma once

#include "openfl/events/EventDispatcher.h"

namespace openfl::events {

class UncaughtErrorEvents : public EventDispatcher {
 public:
  void construct() { current_ = this; }

  // To the handlers, or to the log when there are none.
  HIDDEN static void report(const Value& error);

 protected:
  ~UncaughtErrorEvents() override {
    if (current_ == this) current_ = nullptr;
  }

 private:
  static inline UncaughtErrorEvents* current_ = nullptr;
  static inline bool reporting_ = false;
};

}  // namespace openfl::events
