// Job queue of a thread. Runs the jobs one at a time, in the order in which they were added.
#pragma once

#include <condition_variable>
#include <deque>
#include <mutex>

#include "runtime/runtime.h"

namespace sys::thread {

class EventLoop : public Object {
 public:
  void construct() {}
  void run(const Function& job);          // adds a job to the queue; may be called by any thread
  void promise() { ++promised_; }         // announces a job: loop() waits for it and doesn't end
  void runPromised(const Function& job);  // adds the announced job
  HIDDEN void loop();                     // runs jobs until the queue is empty and no job is announced

 private:
  std::mutex mutex_;
  std::condition_variable changed_;
  std::deque<Function> jobs_;
  int promised_ = 0;
};

}  // namespace sys::thread
