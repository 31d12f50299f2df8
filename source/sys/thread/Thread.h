// A thread that runs functions. It takes turns with the others in the world of objects, so no function
// needs to guard what it touches; an error ends the job, never the program.
//
// Nobody waits for threads: when the program ends, they end with it.
#pragma once

#include <deque>

#include "sys/thread/EventLoop.h"

namespace sys::thread {

class Thread : public Object {
 public:
  Ref<EventLoop> events;  // null for one without a loop

  static Ref<Thread> create(const Function& job);
  static Ref<Thread> createWithEventLoop(const Function& job);  // the job, then what comes to events
  static Ref<Thread> current();
  // A letter box for each thread. Reading waits for the next message, or returns null when there is none.
  void sendMessage(const Value& message);
  static Value readMessage(bool block = true);

 private:
  std::deque<Value> messages_;
  static Ref<Thread> start(const Function& job, const Ref<EventLoop>& events);
};

}  // namespace sys::thread
