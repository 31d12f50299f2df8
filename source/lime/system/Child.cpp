/*
 * Starts a program with its output going into a pipe, collects that output until the pipe closes,
 * and then waits for the exit status. If the pipe or the start fails, the result keeps started =
 * false and exitCode = -1.
 */
#include "lime/system/Child.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>

extern char** environ;

namespace lime::system {

ChildResult runChild(const std::vector<std::string>& command, const std::function<void(int)>& started) {
  ChildResult result;
  std::vector<char*> arguments;
  for (const std::string& part : command) arguments.push_back(const_cast<char*>(part.c_str()));
  arguments.push_back(nullptr);

  int pipe[2];
  // Close-on-exec keeps children of other threads from inheriting the write end, which would delay
  // the end of file here.
  if (pipe2(pipe, O_CLOEXEC) != 0) return result;
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_addopen(&actions, 0, "/dev/null", O_RDONLY, 0);
  posix_spawn_file_actions_adddup2(&actions, pipe[1], 1);
  posix_spawn_file_actions_addopen(&actions, 2, "/dev/null", O_WRONLY, 0);
  pid_t child;
  result.started = posix_spawnp(&child, arguments[0], &actions, nullptr, arguments.data(), environ) == 0;
  posix_spawn_file_actions_destroy(&actions);
  // While this copy stayed open, read() would never report the end.
  close(pipe[1]);
  if (result.started) {
    if (started) started(child);
    char block[4096];
    // Keeps reading beyond the limit, or else the child would block on a full pipe.
    for (ssize_t count; (count = read(pipe[0], block, sizeof block)) > 0 || (count < 0 && errno == EINTR);)
      if (count > 0 && result.output.size() < 1 << 20) result.output.append(block, static_cast<size_t>(count));
    int status = 0;
    while (waitpid(child, &status, 0) < 0 && errno == EINTR) {
    }
    // A child killed by a signal leaves -1.
    if (WIFEXITED(status)) result.exitCode = WEXITSTATUS(status);
  }
  close(pipe[0]);
  return result;
}

}  // namespace lime::system
