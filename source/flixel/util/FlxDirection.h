// One side of an object, or the direction that it faces. FlxDirectionFlags combines several sides.
#pragma once

#include "runtime/runtime.h"

namespace flixel::util {

struct FlxDirection : Abstract {
  static constexpr int LEFT = 0x0001;
  static constexpr int RIGHT = 0x0010;
  static constexpr int UP = 0x0100;
  static constexpr int DOWN = 0x1000;
};

}  // namespace flixel::util
