// Programs of the desktop that do something for us: dialogs, browsers. Never through a shell.
#pragma once

#include <functional>
#include <string>
#include <vector>

namespace lime::system {

struct ChildResult {
  bool started = false;
  int exitCode = -1;
  std::string output;  // at most a megabyte
};
// Waits for its end: call it from a worker. "started" is told its process.
ChildResult runChild(const std::vector<std::string>& command, const std::function<void(int)>& started = {});

}  // namespace lime::system
