/*
 * Implements TCP sockets for IPv4 on top of the system calls. The Socket and its two streams share
 * one descriptor through Handle. Calls that set up the socket run through waitFor(), which throws
 * if they would block; the streams use transfer(), which returns 0 in that case and throws Eof at
 * the end. Both release the global lock during the call, so other threads can close the socket
 * meanwhile.
 */
#include "sys/net/Socket.h"

#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>

namespace sys::net {
namespace {

// Makes a system call without the global lock, because it may block. Throws "Blocking" if a non-blocking socket would
// have to wait, and the system's message for other errors.
template <class Call>
int waitFor(const Socket::Handle& handle, Call call) {
  // The copy keeps the descriptor open during the call, even if close() drops the others.
  // Otherwise the system could give its number to another file.
  Socket::Handle held = handle;
  if (!held) throwError("The socket is closed");
  int result, error;
  {
    World::Unlock unlock;
    do result = static_cast<int>(call(*held));
    while (result < 0 && errno == EINTR);
    // Saved before the global lock is taken again, which could change errno.
    error = errno;
  }
  if (result >= 0) return result;
  // A non-blocking connect() reports EINPROGRESS first and EALREADY if it is repeated too early.
  // The attempt continues in both cases.
  if (error == EAGAIN || error == EINPROGRESS || error == EALREADY) throwError("Blocking");
  throwError(std::strerror(error));
}

sockaddr_in addressOf(const Ref<Host>& host, int port) {
  // Port 0 is allowed: bind() then lets the system choose a free port.
  if (port < 0 || port > 65535) throwError("Invalid port");
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(static_cast<uint16_t>(port));
  std::memcpy(&address.sin_addr, &host->ip, 4);
  return address;
}

// Reads or writes for the socket's streams. Returns the number of bytes; 0 if a non-blocking socket would have to wait.
// Throws Eof if the connection is closed.
template <class Call>
int transfer(const Socket::Handle& handle, const Ref<Bytes>& buffer, int position, int length, Call call) {
  // A length of 0 must not reach recv(), because its result 0 would count as the end of the
  // connection below.
  if (position < 0 || length < 1 || length > buffer->length - position) return 0;
  Socket::Handle held = handle;
  if (!held) throwEof();
  Ref<Bytes> bytes = buffer;
  ssize_t count;
  int error;
  {
    World::Unlock unlock;
    do count = call(*held, bytes->data() + position, static_cast<size_t>(length));
    while (count < 0 && errno == EINTR);
    error = errno;
  }
  if (count < 0 && error == EAGAIN) return 0;
  if (count < 1) throwEof();
  return static_cast<int>(count);
}

class SocketInput final : public Input {
 public:
  void construct(const Socket::Handle& handle) { handle_ = handle; }
  int readBytes(const Ref<Bytes>& buffer, int position, int length) override {
    return transfer(handle_, buffer, position, length,
                    [](int file, void* to, size_t size) { return ::recv(file, to, size, 0); });
  }
  void close() override { handle_ = nullptr; }

 private:
  Socket::Handle handle_;
};

class SocketOutput final : public Output {
 public:
  void construct(const Socket::Handle& handle) { handle_ = handle; }
  int writeBytes(const Ref<Bytes>& buffer, int position, int length) override {
    return transfer(handle_, buffer, position, length,
                    [](int file, void* from, size_t size) { return ::send(file, from, size, MSG_NOSIGNAL); });
  }
  void close() override { handle_ = nullptr; }

 private:
  Socket::Handle handle_;
};

}  // namespace

void Socket::construct() { open(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)); }

void Socket::open(int file) {
  if (file < 0) throwError(std::strerror(errno));
  // Closes the descriptor when the last copy is gone: those of the socket, of its streams and of
  // calls that still run.
  handle_ = Handle(new int(file), [](const int* closed) {
    ::close(*closed);
    delete closed;
  });
  input = make<SocketInput>(handle_);
  output = make<SocketOutput>(handle_);
}

void Socket::bind(const Ref<Host>& host, int port) {
  sockaddr_in address = addressOf(host, port);
  int yes = 1;  // lets a restarted server use the port while its old connections still time out
  waitFor(handle_, [&](int file) {
    // Has an effect only if it is set before ::bind().
    setsockopt(file, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    return ::bind(file, reinterpret_cast<sockaddr*>(&address), sizeof address);
  });
}

void Socket::listen(int connections) {
  waitFor(handle_, [=](int file) { return ::listen(file, connections); });
}

Ref<Socket> Socket::accept() {
  // SOCK_CLOEXEC keeps child programs from inheriting the connection, which would hold it open
  // after close(). On Linux the new socket is blocking, even if the listening one isn't.
  int file = waitFor(handle_, [](int own) { return ::accept4(own, nullptr, nullptr, SOCK_CLOEXEC); });
  Ref<Socket> accepted = make<Socket>();
  // Replaces the handle and the streams that construct() made for the new object.
  accepted->open(file);
  return accepted;
}

void Socket::connect(const Ref<Host>& host, int port) {
  sockaddr_in address = addressOf(host, port);
  waitFor(handle_, [&](int file) { return ::connect(file, reinterpret_cast<sockaddr*>(&address), sizeof address); });
}

void Socket::close() {
  // Dropping the handles wouldn't wake a thread that waits in recv() or accept(), as it holds its
  // own copy. After a second close() the handle is null, so nothing is shut down again.
  if (handle_) ::shutdown(*handle_, SHUT_RDWR);  // ends the blocking calls of other threads
  handle_ = nullptr;
  input->close();
  output->close();
}

void Socket::setBlocking(bool blocking) {
  waitFor(handle_, [=](int file) {
    int flags = fcntl(file, F_GETFL);
    // Changes only this flag and keeps the others. It applies to the descriptor, so the streams
    // are affected as well.
    return fcntl(file, F_SETFL, blocking ? flags & ~O_NONBLOCK : flags | O_NONBLOCK);
  });
}

void Socket::setFastSend(bool fast) {
  int value = fast;
  // TCP_NODELAY sends small packets at once instead of collecting them until earlier data is
  // confirmed.
  waitFor(handle_, [&](int file) { return setsockopt(file, IPPROTO_TCP, TCP_NODELAY, &value, sizeof value); });
}

String Socket::read() { return input->readAll()->toString(); }
void Socket::write(const String& text) { output->writeString(text); }

}  // namespace sys::net
