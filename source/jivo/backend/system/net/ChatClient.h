// IPC connection to a chat client on this machine, which shows what is played (rich presence). The client listens on a
// Unix socket. A message consists of its kind and its length, four bytes each, and JSON.
//
// Nothing here blocks: pump() sends and reads only what is possible at once. Without a running client, or without an
// application id, nothing happens.
#pragma once

#include <chrono>
#include <functional>

#include "runtime/runtime.h"

namespace jivo::backend::system::net {

class ChatClient {
 public:
  // Callback for the client's events.
  using EventHandler = std::function<void(const String& event, const Record& data)>;

  void open(const String& application);
  void close();
  void show(const Record& activity);               // sent by pump(), once connected; null: nothing is played
  void answer(const String& user, bool accepted);  // answers a user who asks to join the player's game
  void pump(const EventHandler& handler);

 private:
  using Clock = std::chrono::steady_clock;
  void connect();
  void disconnect(const EventHandler& handler, int code, const String& reason);
  void send(int kind, const Value& content);
  void command(const char* name, const Record& arguments, const char* event = nullptr);
  void sendActivity();
  void flush();
  bool read();  // false if the connection is closed
  void handleMessage(int kind, const String& text, const EventHandler& handler);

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
