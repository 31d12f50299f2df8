// Rotation, in degrees, that undoes the rotation of a frame by the packing tool.
#pragma once

#include "runtime/runtime.h"

namespace flixel::graphics::frames {

struct FlxFrameAngle : Abstract {
  static constexpr int ANGLE_0 = 0;
  static constexpr int ANGLE_90 = 90;
  static constexpr int ANGLE_NEG_90 = -90;
  static constexpr int ANGLE_270 = -90;
};

}  // namespace flixel::graphics::frames
