/*
 * Defines three distinct integer constants for multitouch input modes, without any behavior.
 */
#pragma once

#include "runtime/runtime.h"

namespace openfl::ui {

struct MultitouchInputMode : Abstract {
  static constexpr int GESTURE = 0;
  static constexpr int NONE = 1;
  static constexpr int TOUCH_POINT = 2;
};

}  // namespace openfl::ui
