// Runs other programs, such as file dialogs and the browser. Never through a shell.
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
// Runs the command and waits for its end, so call it on a worker thread. "started" is called with the process id.
ChildResult runChild(const std::vector<std::string>& command, const std::function<void(int)>& started = {});

}  // namespace lime::system
