#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::system::modules {

// Takes the sound to the device that the player changed to, before the next screen begins. Sounds go on where
// they were; the music is the next screen's to start.
class AudioSwitchFix : public Object {
 public:
  static void init();
  static void onStateSwitch(const Value& newState);
};

}  // namespace jivo::backend::system::modules
