#pragma once

#include "runtime/runtime.h"

namespace flixel::input {

// PRESSED asks for "held", which is true in the frame of the press too, and RELEASED likewise.
struct FlxInputState : Abstract {
  static constexpr int JUST_RELEASED = -1;
  static constexpr int RELEASED = 0;
  static constexpr int PRESSED = 1;
  static constexpr int JUST_PRESSED = 2;
};

}  // namespace flixel::input
