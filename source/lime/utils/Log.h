// Log messages of the framework. They go to the console, unless "output" is set.
#pragma once

#include "runtime/runtime.h"

namespace lime::utils {

struct LogLevel : Abstract {
  static constexpr int NONE = 0, ERROR = 1, WARN = 2, INFO = 3, DEBUG = 4, VERBOSE = 5;
};

class Log : public Object {
 public:
  static inline int level = LogLevel::INFO;
  // Called with (level, text, info) for all messages except debug. Errors in this function are ignored, so that logging
  // never fails.
  static inline Function output;

  // "info" names the source: a class name, or a record with className. These functions never throw.
  static void error(const Value& message, const Value& info = {});
  static void warn(const Value& message, const Value& info = {});
  static void info(const Value& message, const Value& info = {});
  static void debug(const Value& message, const Value& info = {});
  static void verbose(const Value& message, const Value& info = {});
};

// For calls from the framework to the game: an error is logged and ends that call, never the program.
template <class Call>
void guarded(const char* speaker, Call&& call) {
  try {
    call();
  } catch (...) {
    Log::error(currentErrorText(), speaker);
  }
}

}  // namespace lime::utils
