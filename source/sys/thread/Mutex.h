#pragma once

#include <mutex>

#include "runtime/runtime.h"

namespace sys::thread {

// Recursive mutex: a thread may acquire it several times. acquire() releases the global lock while it waits, so that
// other threads continue.
class Mutex : public Object {
 public:
  void construct() {}
  void acquire() {
    if (mutex_.try_lock()) return;
    World::Unlock unlock;
    mutex_.lock();
  }
  bool tryAcquire() { return mutex_.try_lock(); }
  void release() { mutex_.unlock(); }

 private:
  std::recursive_mutex mutex_;
};

}  // namespace sys::thread
