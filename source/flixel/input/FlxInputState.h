#pragma once

#include "runtime/runtime.h"

namespace flixel::input {

// In queries, PRESSED includes JUST_PRESSED, and RELEASED includes JUST_RELEASED.
struct FlxInputState : Abstract {
  static constexpr int JUST_RELEASED = -1;
  static constexpr int RELEASED = 0;
  static constexpr int PRESSED = 1;
  static constexpr int JUST_PRESSED = 2;
};

}  // namespace flixel::input
