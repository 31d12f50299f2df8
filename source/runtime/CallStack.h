// Where the program was when an error was thrown, for the message that a player may have to report.
#pragma once

#include <string>
#include <vector>

struct CallFrame {
  std::string file;    // scripts: with line
  int line = 0;
  std::string type;    // dotted name of the class
  std::string method;  // empty where nothing is known
};

namespace callStack {

// The interpreter tells where its scripts are, innermost first.
extern std::vector<CallFrame> (*scripts)();

void remember() noexcept;         // whoever throws calls this
std::vector<CallFrame> ofError();  // this thread's last one

}  // namespace callStack
