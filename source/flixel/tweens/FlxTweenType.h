// What a tween does when it ends. The values are bit flags.
#pragma once

#include "runtime/runtime.h"

namespace flixel::tweens {

struct FlxTweenType : Abstract {
  static constexpr int PERSIST = 1;   // stays in its manager, so that it can be started again
  static constexpr int LOOPING = 2;   // starts again after its end, for ever
  static constexpr int PINGPONG = 4;  // back and forth for ever
  static constexpr int ONESHOT = 8;
  static constexpr int BACKWARD = 16;  // once, from the end to the start
};

}  // namespace flixel::tweens
