#include "sys/io/ProcessHandle.h"

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>

namespace sys::io {
namespace {

ProcessHandle::Pipe owned(int file) {
  return {new int(file), [](const int* held) {
            close(*held);
            delete held;
          }};
}

// The two ends of a pipe. The child process gets its end as descriptor 0, 1 or 2.
struct Ends {
  ProcessHandle::Pipe ours, theirs;
};
Ends makePipe(bool weWrite) {
  int ends[2];
  if (pipe2(ends, O_CLOEXEC) != 0) return {};
  return {owned(ends[weWrite]), owned(ends[!weWrite])};
}

// Child processes whose exit code was never read. The system keeps each one as a zombie until waitpid is called for it.
std::mutex unreapedMutex;
std::vector<pid_t> unreaped;

}  // namespace

bool ProcessHandle::start(const std::vector<std::string>& command) {
  {
    std::lock_guard lock(unreapedMutex);
    std::erase_if(unreaped, [](pid_t pid) { return waitpid(pid, nullptr, WNOHANG) != 0; });
  }
  // Ignores the signal SIGPIPE. Otherwise the game would end when it writes to a program that has ended; now write()
  // returns an error instead.
  static const auto ignored = signal(SIGPIPE, SIG_IGN);
  (void)ignored;
  Ends pipes[] = {makePipe(true), makePipe(false), makePipe(false)};
  for (const Ends& pipe : pipes)
    if (!pipe.theirs) return false;

  posix_spawn_file_actions_t actions;
  posix_spawnattr_t attributes;
  posix_spawn_file_actions_init(&actions);
  posix_spawnattr_init(&attributes);
  for (int number = 0; number < 3; ++number) posix_spawn_file_actions_adddup2(&actions, *pipes[number].theirs, number);
  sigset_t normal;
  sigemptyset(&normal);
  sigaddset(&normal, SIGPIPE);
  posix_spawnattr_setsigdefault(&attributes, &normal);
  posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSIGDEF);

  std::vector<char*> words;
  for (const std::string& word : command) words.push_back(const_cast<char*>(word.c_str()));
  words.push_back(nullptr);
  ended_ = posix_spawnp(&pid_, words[0], &actions, &attributes, words.data(), environ) != 0;
  posix_spawn_file_actions_destroy(&actions);
  posix_spawnattr_destroy(&attributes);
  if (ended_) return false;
  input = pipes[0].ours;
  output = pipes[1].ours;
  errors = pipes[2].ours;
  return true;
}

int ProcessHandle::wait() {
  World::Unlock unlock;
  // WNOWAIT leaves the process as a zombie, so that its pid stays valid for kill().
  siginfo_t info;
  while (waitid(P_PID, static_cast<id_t>(pid_), &info, WEXITED | WNOWAIT) != 0 && errno == EINTR) {
  }
  std::lock_guard lock(mutex_);
  int status = 0;
  if (!ended_ && waitpid(pid_, &status, 0) == pid_) exitCode_ = WIFEXITED(status) ? WEXITSTATUS(status) : -1;
  ended_ = true;
  return exitCode_;
}

void ProcessHandle::kill() {
  std::lock_guard lock(mutex_);
  if (!ended_) ::kill(pid_, SIGKILL);
}

ProcessHandle::~ProcessHandle() {
  if (ended_) return;
  std::lock_guard lock(unreapedMutex);
  unreaped.push_back(pid_);
}

}  // namespace sys::io
