// A thread that runs functions. All threads take the global lock in turns, so the functions can use any object without
// locks of their own. An error ends only the current function, never the program.
//
// When the program ends, it doesn't wait for its threads.
#pragma once

#include <deque>

#include "sys/thread/EventLoop.h"

namespace sys::thread {

class Thread : public Object {
 public:
  Ref<EventLoop> events;  // null if the thread has no event loop

  static Ref<Thread> create(const Function& job);
  static Ref<Thread> createWithEventLoop(const Function& job);  // runs the job, then the jobs in "events"
  static Ref<Thread> current();
  // Each thread has a message queue. readMessage() reads the queue of the current thread: it waits for a message or, if
  // "block" is false, returns null when the queue is empty.
  void sendMessage(const Value& message);
  static Value readMessage(bool block = true);

 private:
  std::deque<Value> messages_;
  static Ref<Thread> start(const Function& job, const Ref<EventLoop>& events);
};

}  // namespace sys::thread
