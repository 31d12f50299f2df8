// Call stacks (stack traces) of the running scripts and of the last error. Used in error messages that players report,
// and by mods that write their own messages.
#pragma once

#include <string>
#include <vector>

#include "runtime/runtime.h"

struct CallFrame {
  std::string file;  // of the script; empty for native functions
  int line = 0;
  std::string type;    // fully qualified name of the class, with dots
  std::string method;  // empty if unknown
};

struct CallStack : Abstract {
  // Stack of the running scripts, innermost first. Each stack frame is a record {file, line, type, method}.
  static Array<Record> callStack();
  static Array<Record> exceptionStack();               // call stack of this thread's last error
  static String toString(const Array<Record>& stack);  // one line per stack frame
  static bool equalItems(const Record& a, const Record& b);
  static String exceptionToString(const Value& error);  // with the stack of this thread's last error
  static String itemToString(const Record& item);

  // Set by the interpreter: returns the stack of running scripts, innermost first.
  HIDDEN static std::vector<CallFrame> (*scripts)();
  HIDDEN static void remember() noexcept;  // stores the stack for ofError(); called before each throw
  HIDDEN static std::vector<CallFrame> ofError();
};
