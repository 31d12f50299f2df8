/*
 * Holds four doubles, which are all zero until construct() sets them; toString() is overridden for
 * printing.
 */
#pragma once

#include "runtime/runtime.h"

namespace lime::math {

class Vector4 : public Object {
 public:
  double x = 0, y = 0, z = 0, w = 0;
  void construct(double x = 0, double y = 0, double z = 0, double w = 0) {
    this->x = x;
    this->y = y;
    this->z = z;
    this->w = w;
  }
  String toString() override;
};

}  // namespace lime::math
