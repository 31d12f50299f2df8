// The jobs of one thread, done one at a time in the order in which they came.
#pragma once

#include <condition_variable>
#include <deque>
#include <mutex>

#include "runtime/runtime.h"

namespace sys::thread {

class EventLoop : public Object {
 public:
  void construct() {}
  void run(const Function& job);          // from any thread
  void promise() { ++promised_; }         // a job will come: the loop must wait for it
  void runPromised(const Function& job);  // this is it
  HIDDEN void loop();                     // until nothing is left and nothing promised

 private:
  std::mutex mutex_;
  std::condition_variable changed_;
  std::deque<Function> jobs_;
  int promised_ = 0;
};

}  // namespace sys::thread
