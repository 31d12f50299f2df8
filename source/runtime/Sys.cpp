/*
 * Connects scripts to the process and the operating system: standard streams, arguments,
 * environment, current folder, clocks and child processes. Output goes through the C library's
 * buffers, so print() and the Console for stdout keep their order, while Keyboard reads straight
 * from the descriptor. Where the code may wait long, in Keyboard, sleep() and command(), it holds
 * a World::Unlock and uses only local data until the wait is over.
 */
#include "runtime/Sys.h"

#include <spawn.h>
#include <sys/utsname.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <climits>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <thread>

#include "runtime/Files.h"

namespace {

class Keyboard final : public Input {
 public:
  int readBytes(const Ref<Bytes>& buffer, int position, int length) override {
    // Reads into a local array, so that "buffer" isn't touched while the World is unlocked. One
    // call therefore delivers at most 4096 bytes, and callers must use the returned count.
    char part[4096];
    ssize_t count;
    {
      World::Unlock unlock;
      count = ::read(STDIN_FILENO, part, std::min<size_t>(sizeof part, std::max(length, 0)));
    }
    // A failed read is reported in the same way as the end of the input.
    if (count < 1) throwEof();
    buffer->blit(position, Bytes::of({part, part + count}), 0, static_cast<int>(count));
    return static_cast<int>(count);
  }
};

class Console final : public Output {
 public:
  void construct(FILE* file) { file_ = file; }
  int writeBytes(const Ref<Bytes>& buffer, int position, int length) override {
    Ref<Bytes> part = buffer->sub(position, length);
    // The bytes may stay in the C library's buffer until flush(). The result is the number that
    // fwrite accepted.
    return static_cast<int>(std::fwrite(part->data(), 1, part->view().size(), file_));
  }
  void flush() override { std::fflush(file_); }

 private:
  FILE* file_ = nullptr;
};

}  // namespace

void Sys::print(const Value& value) {
  std::string_view text;
  // Keeps the text alive, because the view points into it.
  String held = value.toString();
  text = held.view();
  std::fwrite(text.data(), 1, text.size(), ::stdout);
}

void Sys::println(const Value& value) {
  print(value);
  std::fputc('\n', ::stdout);
  std::fflush(::stdout);
}

Ref<Input> Sys::stdin() { return make<Keyboard>(); }
Ref<Output> Sys::stdout() { return make<Console>(::stdout); }
Ref<Output> Sys::stderr() { return make<Console>(::stderr); }

// Each argument in the file ends with a null byte, so empty arguments are kept. The first one is
// the program itself and is dropped: "app\0-v\0" gives ["-v"].
Array<String> Sys::args() {
  auto all = Array<String>::make();
  std::string line = files::readText("/proc/self/cmdline").value_or("");
  for (size_t from = 0, end; (end = line.find('\0', from)) != std::string::npos; from = end + 1)
    all.push(line.substr(from, end - from));
  all.shift();
  return all;
}

String Sys::getEnv(const String& name) { return std::getenv(name.c_str()); }

void Sys::putEnv(const String& name, const String& value) {
  if (value.isNull())
    unsetenv(name.c_str());
  else
    setenv(name.c_str(), value.c_str(), 1);
}

Map<String, String> Sys::environment() {
  auto all = Map<String, String>::make();
  for (char** entry = environ; entry && *entry; ++entry) {
    std::string_view line = *entry;
    // Splits at the first sign only, since values may contain more: "A=b=c" gives the name "A" and
    // the value "b=c".
    size_t sign = line.find('=');
    if (sign != std::string_view::npos) all.set(line.substr(0, sign), line.substr(sign + 1));
  }
  return all;
}

String Sys::getCwd() {
  char path[PATH_MAX];
  if (!getcwd(path, sizeof path)) throwError("The current folder is gone");
  return String(path) + "/"_s;
}

void Sys::setCwd(const String& folder) {
  if (chdir(files::find(folder.view()).c_str()) != 0) throwValue("No such folder: "_s + folder);
  files::invalidateCache();  // relative paths now lead to other files
}

String Sys::systemName() {
  utsname names;
  return uname(&names) == 0 ? names.sysname : "Linux";
}

String Sys::programPath() {
  char path[PATH_MAX];
  ssize_t size = readlink("/proc/self/exe", path, sizeof path);
  // readlink doesn't add a terminating null, so the size must be passed on.
  return size > 0 ? String(std::string_view(path, size)) : ""_s;
}

// This clock jumps when the system time is changed.
double Sys::time() {
  return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}
double Sys::cpuTime() { return static_cast<double>(std::clock()) / CLOCKS_PER_SEC; }

void Sys::sleep(double seconds) {
  // Written this way round so that NaN returns too.
  if (!(seconds > 0)) return;
  World::Unlock unlock;
  // The limit keeps the conversion to whole nanoseconds within 64 bits: 1e8 seconds are 1e17
  // nanoseconds.
  std::this_thread::sleep_for(std::chrono::duration<double>(std::min(seconds, 1e8)));
}

int Sys::command(const String& command, const Array<String>& arguments) {
  if (command.isNull()) throwNullReference();
  std::vector<std::string> words{command.str()};
  if (arguments)
    for (const String& argument : arguments) words.push_back(argument.str());
  else
    words = {"/bin/sh", "-c", command.str()};
  std::vector<char*> pointers;
  // Pointers are taken only after "words" is complete, because a growing vector moves its strings.
  for (std::string& word : words) pointers.push_back(word.data());
  pointers.push_back(nullptr);

  // Writes out earlier output first, so that it appears before that of the child.
  std::fflush(nullptr);
  World::Unlock unlock;
  pid_t child;
  // The child gets the current environment, including changes by putEnv(). 127 is also what shells
  // return for a command they can't find.
  if (posix_spawnp(&child, pointers[0], nullptr, nullptr, pointers.data(), environ) != 0) return 127;
  int status;
  while (waitpid(child, &status, 0) < 0)
    if (errno != EINTR) return -1;
  // A child ended by a signal gives 128 plus its number, as in shells: signal 9 gives 137.
  return WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
}

void Sys::exit(int code) {
  if (beforeExit) beforeExit(code);
  // Exits without running destructors, because other threads keep using the objects until the process ends.
  std::fflush(nullptr);
  // quick_exit doesn't flush the C streams, hence the flush before it.
  std::quick_exit(code);
}
