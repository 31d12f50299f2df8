// Threads for mods: an error is logged instead of ending the game.
#pragma once

#include "sys/thread/Thread.h"

namespace jivo::backend::utils {

class ThreadUtil : public Object {
 public:
  // With autoRestart the function runs again and again, until the game ends.
  static Ref<sys::thread::Thread> createSafe(OPTIONAL const Function& func, bool autoRestart = false);
};

}  // namespace jivo::backend::utils
