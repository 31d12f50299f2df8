// One object that fails must not cost the others their frame, nor anybody the game: whoever runs many in a row runs
// each of them through contain(). What went wrong is logged once for each screen, with the class that did it.
#pragma once

#include "runtime/Object.h"

namespace lime::utils {

void logFailure(Object* who, const char* task) noexcept;  // the error that is being handled
void forgetFailures() noexcept;                           // a new screen tells its own

template <class Work>
void contain(Object* who, const char* task, Work&& work) {
  try {
    work();
  } catch (...) {
    logFailure(who, task);
  }
}

}  // namespace lime::utils
