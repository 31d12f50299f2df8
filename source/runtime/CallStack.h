// Where the program is, and where it was when an error was thrown: for messages that a player may have
// to report, and for mods that write their own.
#pragma once

#include <string>
#include <vector>

#include "runtime/runtime.h"

struct CallFrame {
  std::string file;  // scripts: with line
  int line = 0;
  std::string type;    // dotted name of the class
  std::string method;  // empty where nothing is known
};

struct CallStack : Abstract {
  // Innermost first, each {file, line, type, method}.
  static Array<Record> callStack();
  static Array<Record> exceptionStack();               // of this thread's last error
  static String toString(const Array<Record>& stack);  // a line for each
  static bool equalItems(const Record& a, const Record& b);
  static String exceptionToString(const Value& error);  // with its stack
  static String itemToString(const Record& item);

  // The interpreter tells where its scripts are, innermost first.
  HIDDEN static std::vector<CallFrame> (*scripts)();
  HIDDEN static void remember() noexcept;  // whoever throws calls this
  HIDDEN static std::vector<CallFrame> ofError();
};
