// Texts between programs, one a line, for mods:
//
//   var socket = new Socket();
//   try socket.connect(new Host("localhost"), 7000) catch (e:Dynamic) {}  // says "Blocking" while it connects
//   socket.write("hello");       // false while that can't be sent
//   var answer = socket.read();  // null while there is none
//
// Only waiting for a client takes time: do that on a thread.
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
  std::string received_;  // not a whole line yet
  size_t searched_ = 0;   // so much of it holds no end of a line
  std::string unsent_;    // the rest of a line that was accepted
};

}  // namespace jivo::backend::system::net
