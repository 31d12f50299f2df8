/*
 * Wraps the function in a loop that logs whatever it throws, so a failed run doesn't prevent the
 * next one.
 */
#include "jivo/backend/utils/ThreadUtil.h"

#include "runtime/CallStack.h"
#include "runtime/Trace.h"

namespace jivo::backend::utils {

Ref<sys::thread::Thread> ThreadUtil::createSafe(const Function& func, bool autoRestart) {
  return sys::thread::Thread::create([func, autoRestart] {
    // Without autoRestart the body still runs once.
    do {
      try {
        func();
      } catch (...) {
        ::trace(CallStack::exceptionToString(currentErrorValue()));
      }
      World::yield();
    } while (autoRestart);
  });
}

}  // namespace jivo::backend::utils
