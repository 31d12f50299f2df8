#pragma once

#include "runtime/runtime.h"

namespace flixel::addons::util {

// Noise without squares cuts the plane into triangles: each square of a leaning grid into two of them.
struct SimplexCell : Abstract {
  static constexpr int LOWER = 0;  // nearer to the x axis
  static constexpr int UPPER = 1;
  // In which one a point of a square (0 to 1 along both sides) lies.
  static int of(double x, double y) { return y > x ? UPPER : LOWER; }
};

}  // namespace flixel::addons::util
