#pragma once

#include "runtime/runtime.h"

namespace openfl::display {

// How an object is blended with the pixels below it. Null means NORMAL.
struct BlendMode : Abstract {
  static constexpr int ADD = 0;
  static constexpr int ALPHA = 1;
  static constexpr int DARKEN = 2;
  static constexpr int DIFFERENCE = 3;
  static constexpr int ERASE = 4;
  static constexpr int HARDLIGHT = 5;
  static constexpr int INVERT = 6;
  static constexpr int LAYER = 7;
  static constexpr int LIGHTEN = 8;
  static constexpr int MULTIPLY = 9;
  static constexpr int NORMAL = 10;
  static constexpr int OVERLAY = 11;
  static constexpr int SCREEN = 12;
  static constexpr int SHADER = 13;
  static constexpr int SUBTRACT = 14;
  static Null<int> fromString(const String& value);  // null for an unknown name
  static String toString(Null<int> value);
};

}  // namespace openfl::display
