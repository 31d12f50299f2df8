// What a tween does at its end. The numbers are bits.
#pragma once

#include "runtime/runtime.h"

namespace flixel::tweens {

struct FlxTweenType : Abstract {
  static constexpr int PERSIST = 1;   // stays with its manager, to be started again
  static constexpr int LOOPING = 2;   // from the start for ever
  static constexpr int PINGPONG = 4;  // back and forth for ever
  static constexpr int ONESHOT = 8;
  static constexpr int BACKWARD = 16;  // once, from the end to the start
};

}  // namespace flixel::tweens
