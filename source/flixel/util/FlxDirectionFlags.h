// Sides of an object as bit flags, such as the sides that touch something, or the sides that can collide.
#pragma once

#include "runtime/runtime.h"

namespace flixel::util {

struct FlxDirectionFlags : Abstract {
  static constexpr int LEFT = 0x0001;
  static constexpr int RIGHT = 0x0010;
  static constexpr int UP = 0x0100;
  static constexpr int DOWN = 0x1000;
  static constexpr int NONE = 0x0000;
  static constexpr int CEILING = UP;
  static constexpr int FLOOR = DOWN;
  static constexpr int WALL = LEFT | RIGHT;
  static constexpr int ANY = LEFT | RIGHT | UP | DOWN;
};

}  // namespace flixel::util
