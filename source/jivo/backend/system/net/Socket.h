// Sends and receives lines of text over TCP, for mods:
//
//   var socket = new Socket();
//   try socket.connect(new Host("localhost"), 7000) catch (e:Dynamic) {}  // throws "Blocking" while it connects
//   socket.write("hello");       // false if it can't be sent yet
//   var answer = socket.read();  // null if there is no complete line yet
//
// Only hostAndWait() and acceptConnection() block: don't call them on the main thread.
#pragma once

#include "sys/net/Socket.h"

namespace jivo::backend::system::net {

class Socket : public Object {
 public:
  Ref<sys::net::Socket> socket;

  void construct(const Ref<sys::net::Socket>& socket = nullptr);
  virtual String read();
  virtual bool write(const String& text);
  virtual void host(const Ref<sys::net::Host>& host, int port, int connections = 1);
  virtual Ref<Socket> hostAndWait(const Ref<sys::net::Host>& host, int port);
  virtual Ref<Socket> acceptConnection();
  virtual void connect(const Ref<sys::net::Host>& host, int port);
  virtual void destroy();

 private:
  size_t send(std::string_view bytes);
  std::string received_;  // bytes that read() hasn't returned yet
  size_t searched_ = 0;   // length of the part of received_ that has no line break
  std::string unsent_;    // rest of a line for which write() returned true
};

}  // namespace jivo::backend::system::net
