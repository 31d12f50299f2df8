#pragma once

#include "runtime/runtime.h"

namespace openfl::events {
class UncaughtErrorEvent;
}

namespace jivo::backend::system::modules {

// Shows an uncaught error with its call stack, then ends the program.
class CrashHandler : public Object {
 public:
  static void init();
  static void onUncaughtError(openfl::events::UncaughtErrorEvent* event);
  static void onError(const Value& message);
};

}  // namespace jivo::backend::system::modules
