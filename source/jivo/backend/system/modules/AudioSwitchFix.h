#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::system::modules {

// Reopens the audio output before the next screen opens, if the audio device was disconnected. Sounds continue where
// they were; music is stopped, because the next screen starts its own.
class AudioSwitchFix : public Object {
 public:
  static void init();
  static void onStateSwitch(const Value& newState);
};

}  // namespace jivo::backend::system::modules
