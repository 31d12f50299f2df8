#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::system::modules {

// Reopens the audio output before the next screen opens, if the audio device is disconnected at that moment. Normally
// AudioManager has already replaced a lost device by then. Sounds continue where they were; music is stopped, because
// the next screen starts its own.
class AudioSwitchFix : public Object {
 public:
  static void init();
  static void onStateSwitch(const Value& newState);
};

}  // namespace jivo::backend::system::modules
