// TCP socket, for a connection or for a server that accepts connections:
//
//   var server = new Socket();                  var client = new Socket();
//   server.bind(new Host("localhost"), 7000);   client.connect(new Host("localhost"), 7000);
//   server.listen(1);                           client.write("hello\n");
//   trace(server.accept().input.readLine());
//
// Blocking calls release the global lock, so that other threads continue. A non-blocking socket (setBlocking(false))
// throws "Blocking" where it would have to wait; its streams throw "Blocked".
#pragma once

#include <memory>

#include "runtime/Input.h"
#include "runtime/Output.h"
#include "sys/net/Host.h"

namespace sys::net {

class Socket : public Object {
 public:
  Ref<Input> input;
  Ref<Output> output;

  void construct();
  virtual void bind(const Ref<Host>& host, int port);
  virtual void listen(int connections);
  virtual Ref<Socket> accept();
  virtual void connect(const Ref<Host>& host, int port);
  virtual void close();
  virtual void setBlocking(bool blocking);
  virtual void setFastSend(bool fast);  // TCP_NODELAY: sends small messages without delay
  String read();                        // reads until the other side closes the connection
  void write(const String& text);

  // Shared descriptor, which stays open while any thread uses it: otherwise a thread that still waits could get another
  // file with the same descriptor.
  using Handle = std::shared_ptr<const int>;

 private:
  void open(int file);
  Handle handle_;
};

}  // namespace sys::net
