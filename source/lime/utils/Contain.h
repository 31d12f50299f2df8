// Error isolation: code that calls many objects in a loop calls each of them through contain(). If the call of one
// object throws, the loop and the game continue. The error is logged once per screen, with the object's class.
//
// Scripts can change the lists of these objects, and may add an object to itself. Calls of that object would then
// recurse for ever, so contain() ends them when the same object occurs too often among the running calls.
#pragma once

#include "runtime/runtime.h"

namespace lime::utils {

void logFailure(Object* who, const char* task) noexcept;  // logs the error that is being handled
void forgetFailures() noexcept;                           // so that a new screen logs the same errors again

// Linked list of the objects that contain() is running on this thread, from the innermost outwards.
class CallGuard {
 public:
  explicit CallGuard(Object* who) : who_(who), outer_(innermost_), depth_(outer_ ? outer_->depth_ + 1 : 0) {
    if (depth_ >= kDeep) [[unlikely]]
      throwIfLoop();
    innermost_ = this;
  }
  ~CallGuard() { innermost_ = outer_; }
  CallGuard(const CallGuard&) = delete;

 private:
  static constexpr int kDeep = 50;  // with this many nested calls, checks whether an object contains itself
  void throwIfLoop() const;

  Object* who_;
  const CallGuard* outer_;
  int depth_;
  static inline thread_local constinit const CallGuard* innermost_ = nullptr;
};

// Thrown if an object contains itself. Ends all calls of that object except the outermost one: if an inner call caught
// the error, it would start the recursion again. "end" is the call that catches the error.
struct Endless : Thrown {
  const CallGuard* end;
};

template <class Work>
void contain(Object* who, const char* task, Work&& work) {
  const CallGuard guard(who);
  try {
    work();
  } catch (const Endless& error) {
    if (error.end != &guard) throw;
    logFailure(who, task);
  } catch (...) {
    logFailure(who, task);
  }
}

bool scriptIsWaiting();  // whether a script is on the call stack
// Like contain(), for an event's listeners. If a script has sent the event, the error is thrown to that script, as
// after a direct call. Otherwise the error is logged, and the other listeners are called.
template <class Call>
void containListener(Object* sender, Call&& call) {
  try {
    call();
  } catch (...) {
    if (scriptIsWaiting()) throw;
    logFailure(sender, "dispatch");
  }
}

}  // namespace lime::utils
