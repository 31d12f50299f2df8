// A TCP connection, or a place where others connect:
//
//   var server = new Socket();                  var client = new Socket();
//   server.bind(new Host("localhost"), 7000);   client.connect(new Host("localhost"), 7000);
//   server.listen(1);                           client.write("hello\n");
//   trace(server.accept().input.readLine());
//
// While one waits, the rest of the program goes on. A socket that doesn't wait (setBlocking(false)) throws
// "Blocking" where it would have to; its streams say "Blocked".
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
  virtual void setFastSend(bool fast);  // small messages leave at once
  String read();                        // up to the end
  void write(const String& text);

  // The file closes when nobody uses it any more: a thread that still waits never finds another file in its
  // place.
  using Handle = std::shared_ptr<const int>;

 private:
  void open(int file);
  Handle handle_;
};

}  // namespace sys::net
