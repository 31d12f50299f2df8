#pragma once

#include "runtime/runtime.h"

namespace flixel::util {

struct FlxAxes : Abstract {
  static constexpr int X = 0x01;
  static constexpr int Y = 0x10;
  static constexpr int XY = 0x11;
  static constexpr int NONE = 0x00;
  static int fromBools(bool x, bool y) { return (x ? X : 0) | (y ? Y : 0); }
  static int fromString(const String& axes) {  // "x", "y", "xy", "yx" or "both", case-insensitive; NONE otherwise
    String name = axes.toLowerCase();
    return name == "x" ? X : name == "y" ? Y : name == "xy" || name == "yx" || name == "both" ? XY : NONE;
  }
};

}  // namespace flixel::util
