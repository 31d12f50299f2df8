// One object that fails must not cost the others their frame, nor anybody the game: whoever runs many in a row runs
// each of them through contain(). What went wrong is logged once for each screen, with the class that did it.
//
// Scripts write to the lists that are run so, and may make something a part of itself. Its turn would never end, so
// it is over as soon as the same object is found again and again among those whose turn it is.
#pragma once

#include "runtime/runtime.h"

namespace lime::utils {

void logFailure(Object* who, const char* task) noexcept;  // the error that is being handled
void forgetFailures() noexcept;                           // a new screen tells its own

// The objects that run on this thread, from the innermost outwards.
class CallGuard {
 public:
  explicit CallGuard(Object* who) : who_(who), outer_(innermost_), depth_(outer_ ? outer_->depth_ + 1 : 0) {
    if (depth_ >= kDeep) [[unlikely]]
      refuseLoop();
    innermost_ = this;
  }
  ~CallGuard() { innermost_ = outer_; }
  CallGuard(const CallGuard&) = delete;

 private:
  static constexpr int kDeep = 50;  // from here on it is worth a look
  void refuseLoop() const;

  Object* who_;
  const CallGuard* outer_;
  int depth_;
  static inline thread_local constinit const CallGuard* innermost_ = nullptr;
};

// What is part of itself would begin anew in each of its turns. So this ends all but the first one.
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

// The same for listeners. A script that sent the news sees the error at its call, as it would without any listeners
// in between; else the others hear it, too.
bool scriptIsWaiting();
template <class Call>
void tell(Object* sender, Call&& call) {
  try {
    call();
  } catch (...) {
    if (scriptIsWaiting()) throw;
    logFailure(sender, "dispatch");
  }
}

}  // namespace lime::utils
