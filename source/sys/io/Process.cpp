/*
 * Starts a child program and wraps its pipes in stream objects. construct() has to call start()
 * first, because that creates the ProcessHandle which Process and its three streams then share.
 * Reads and writes look up their pipe there through transferred(), so a pipe closed by
 * Process::close() is closed for the streams too.
 */
#include "sys/io/Process.h"

#include <unistd.h>

#include <cerrno>

#include "runtime/Files.h"

namespace sys::io {
namespace {

// Reads or writes with the global lock released, because the call may block. "transfer" is ::read or ::write.
template <class Transfer>
int transferred(const ProcessHandle::Pipe& pipe, const Ref<Bytes>& buffer, int position, int length,
                Transfer transfer) {
  // The subtraction avoids an overflow of position + length. With 10 bytes, position 8 and length
  // 3, 3 > 2 returns 0.
  if (position < 0 || length < 0 || length > buffer->get_length() - position) return 0;
  // The copies keep the descriptor and the buffer alive while other threads run and may call
  // close().
  ProcessHandle::Pipe held = pipe;
  Ref<Bytes> bytes = buffer;
  ssize_t count = 0;
  if (held) {
    World::Unlock unlock;
    do count = transfer(*held, bytes->data() + position, static_cast<size_t>(length));
    while (count < 0 && errno == EINTR);
  }
  if (count < 1) throwEof();
  return static_cast<int>(count);
}

}  // namespace

int ProcessInput::writeBytes(const Ref<Bytes>& buffer, int position, int length) {
  return transferred(p->input, buffer, position, length, ::write);
}

void ProcessInput::close() { p->input.reset(); }

int ProcessOutput::readBytes(const Ref<Bytes>& buffer, int position, int length) {
  return transferred(out ? p->output : p->errors, buffer, position, length, ::read);
}

void Process::start(const String& command, const Array<String>& arguments, bool detached) {
  if (detached) throwError("Detached process is not supported on this platform");
  std::vector<std::string> words{command.str()};
  // With arguments, the program starts directly and no shell interprets them. An unknown command
  // in a shell line doesn't throw, because the shell itself starts; the exit code tells.
  if (arguments)
    for (const String& argument : arguments) words.push_back(argument.str());
  else
    words = {"/bin/sh", "-c", command.str()};
  p = make<ProcessHandle>();
  if (!p->start(words)) throwValue("Process creation failure : "_s + command);
}

void Process::construct(const String& command, const Array<String>& arguments, bool detached) {
  start(command, arguments, detached);
  stdin = make<ProcessInput>(p);
  stdout = make<ProcessOutput>(p, true);
  stderr = make<ProcessOutput>(p, false);
}

int Process::getPid() { return p->pid(); }
int Process::exitCode(bool) {
  // The extra Ref keeps the handle alive, since wait() releases the global lock.
  int code = Ref(p)->wait();
  files::invalidateCache();  // the program may have changed files
  return code;
}
void Process::kill() { p->kill(); }

void Process::close() {
  p->input.reset();
  p->output.reset();
  p->errors.reset();
}

}  // namespace sys::io
