// Runs other programs, such as file dialogs and the browser. Uses no shell, which would interpret special characters in
// the arguments.
#pragma once

#include <functional>
#include <string>
#include <vector>

namespace lime::system {

struct ChildResult {
  bool started = false;
  int exitCode = -1;
  std::string output;  // what the program has printed; at most a megabyte
};
// Runs the command and waits for its end, so call it on a worker thread. "started" is called with the process id.
ChildResult runChild(const std::vector<std::string>& command, const std::function<void(int)>& started = {});

}  // namespace lime::system
