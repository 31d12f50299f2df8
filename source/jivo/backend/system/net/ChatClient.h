// The chat client that may run on this machine, to which the game tells what is played. It listens on a Unix
// socket; a message is its kind and its length, four bytes each, then JSON.
//
// Nothing here waits: pump() sends and reads what can be sent and read now. Without a client, or without the id of
// an application, all of it does nothing.
#pragma once

#include <chrono>
#include <functional>

#include "runtime/runtime.h"

namespace jivo::backend::system::net {

class ChatClient {
 public:
  // The name of an event and what it tells.
  using Heard = std::function<void(const String& event, const Record& data)>;

  void open(const String& application);
  void close();
  void show(const Record& activity);  // the latest one is sent when there is a connection; null: nothing is played
  void answer(const String& user, bool accepted);  // to one who wants to join
  void pump(const Heard& heard);

 private:
  using Clock = std::chrono::steady_clock;
  void connect();
  void disconnect(const Heard& heard, int code, const String& reason);
  void send(int kind, const Value& content);
  void command(const char* name, const Record& arguments, const char* event = nullptr);
  void sendActivity();
  void flush();
  bool read();  // whether the connection stands
  void take(int kind, const String& text, const Heard& heard);

  String application_;
  int file_ = -1;
  bool ready_ = false;
  bool activityWaits_ = false;
  Record activity_;
  int nonce_ = 0;
  std::string received_, unsent_;
  Clock::time_point notBefore_;
};

}  // namespace jivo::backend::system::net
