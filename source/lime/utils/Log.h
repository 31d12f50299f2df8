// Messages of the framework. Whoever has a better place for them than the console sets output.
#pragma once

#include "runtime/runtime.h"

namespace lime::utils {

struct LogLevel : Abstract {
  static constexpr int NONE = 0, ERROR = 1, WARN = 2, INFO = 3, DEBUG = 4, VERBOSE = 5;
};

class Log : public Object {
 public:
  static inline int level = LogLevel::INFO;
  // (level, text, info), for all but debug; errors in it are swallowed, so that logging never fails.
  static inline Function output;

  // info says who speaks: a class name, or a record with className. None of these throws.
  static void error(const Value& message, const Value& info = {});
  static void warn(const Value& message, const Value& info = {});
  static void info(const Value& message, const Value& info = {});
  static void debug(const Value& message, const Value& info = {});
  static void verbose(const Value& message, const Value& info = {});
};

// Where the framework calls the game: an error there ends that call, never the program.
template <class Call>
void guarded(const char* speaker, Call&& call) {
  try {
    call();
  } catch (...) {
    Log::error(currentErrorText(), speaker);
  }
}

}  // namespace lime::utils
