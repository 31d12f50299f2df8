#pragma once

#include "runtime/runtime.h"

namespace flixel::addons::util {

// One of the two triangles of a grid cell. Simplex noise divides the plane into triangles, two in each cell of a skewed
// grid.
struct SimplexCell : Abstract {
  static constexpr int LOWER = 0;  // nearer to the x axis
  static constexpr int UPPER = 1;
  // Returns the triangle that contains a point of the cell; x and y are 0 to 1.
  static int of(double x, double y) { return y > x ? UPPER : LOWER; }
};

}  // namespace flixel::addons::util
