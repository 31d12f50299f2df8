/*
 * Integer constants that name three ways of describing an orientation in space.
 */
#pragma once

#include "runtime/runtime.h"

namespace openfl::geom {

struct Orientation3D : Abstract {
  static constexpr int AXIS_ANGLE = 0;
  static constexpr int EULER_ANGLES = 1;
  static constexpr int QUATERNION = 2;
};

}  // namespace openfl::geom
