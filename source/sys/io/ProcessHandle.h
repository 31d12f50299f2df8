// A running program, and our ends of its three pipes. A pipe stays open while any thread uses it: otherwise a thread
// that still reads could get another file with the same descriptor.
#pragma once

#include <sys/types.h>

#include <memory>
#include <mutex>

#include "runtime/runtime.h"

namespace sys::io {

class ProcessHandle : public Object {
 public:
  // Starts a program. "command" contains its name and its arguments. Returns false on failure.
  HIDDEN bool start(const std::vector<std::string>& command);
  HIDDEN int pid() const { return pid_; }
  HIDDEN int wait();  // returns the exit code; -1 if the program was killed
  HIDDEN void kill();

  using Pipe = std::shared_ptr<const int>;
  HIDDEN Pipe input, output, errors;

 protected:
  ~ProcessHandle() override;

 private:
  std::mutex mutex_;
  pid_t pid_ = 0;
  bool ended_ = true;  // if true, pid_ may belong to another program
  int exitCode_ = 0;
};

}  // namespace sys::io
