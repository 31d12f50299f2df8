#pragma once

#include "openfl/geom/Matrix.h"

namespace flixel::math {

class FlxMatrix : public openfl::geom::Matrix {
 public:
  // Rotates by an angle, given by its cosine and sine.
  void rotateWithTrig(double cos, double sin) {
    double a1 = a * cos - b * sin, c1 = c * cos - d * sin, tx1 = tx * cos - ty * sin;
    b = a * sin + b * cos;
    d = c * sin + d * cos;
    ty = tx * sin + ty * cos;
    a = a1;
    c = c1;
    tx = tx1;
  }
  void rotateBy180() { setTo(-a, -b, -c, -d, -tx, -ty); }
  void rotateByPositive90() { setTo(-b, a, -d, c, -ty, tx); }
  void rotateByNegative90() { setTo(b, -a, d, -c, ty, -tx); }
};

}  // namespace flixel::math
