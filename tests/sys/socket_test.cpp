/*
 * Lets a server and a client talk over the loopback address, each on a thread of its own, and
 * checks the errors that scripts see. The main thread holds the world and gives it up while it
 * waits in accept(), which is when the client gets its turn.
 */
#include "sys/net/Socket.h"

#include <gtest/gtest.h>

#include "sys/thread/Thread.h"

using sys::net::Host;
using sys::net::Socket;

namespace {

// The error's text, or an empty one if the call went through.
template <class Call>
std::string errorOf(Call call) {
  try {
    call();
  } catch (...) {
    return currentErrorText().str();
  }
  return "";
}

TEST(Socket, TwoSidesTalkAndNoticeTheEnd) {
  World::Lock lock;
  Ref<Host> here = make<Host>("127.0.0.1");
  EXPECT_EQ(here->toString(), "127.0.0.1");
  Ref<Socket> server = make<Socket>();
  // Goes up from here until a bind succeeds, as another program may hold the port.
  int port = 20000;
  while (!errorOf([&] { server->bind(here, port); }).empty()) ++port;
  server->listen(1);
  sys::thread::Thread::create([=] {
    Ref<Socket> client = make<Socket>();
    client->connect(here, port);
    client->write("one\ntwo\n");
    EXPECT_EQ(client->read(), "answer");
    client->close();
  });
  Ref<Socket> peer = server->accept();  // waits while the client's thread takes its turn
  EXPECT_EQ(peer->input->readLine(), "one");
  EXPECT_EQ(peer->input->readLine(), "two");
  // Both lines have been read, so nothing is left and a read has to say so instead of waiting.
  peer->setBlocking(false);
  EXPECT_EQ(errorOf([&] { peer->input->readByte(); }), "Blocked");
  peer->setFastSend(true);
  peer->write("answer");
  peer->close();
  EXPECT_EQ(errorOf([&] { peer->input->readByte(); }), "Eof");

  server->setBlocking(false);
  EXPECT_EQ(errorOf([&] { server->accept(); }), "Blocking");
  server->close();
  // The listening socket is closed, so the same port now refuses.
  EXPECT_NE(errorOf([&] { make<Socket>()->connect(here, port); }), "");
  EXPECT_NE(errorOf([&] { make<Host>("no such host"); }), "");
}

}  // namespace
