// Colour change: each channel is multiplied by its multiplier, then its offset (-255..255) is added. Applies to colours
// with straight alpha.
#pragma once

#include "runtime/runtime.h"

namespace openfl::geom {

class ColorTransform : public Object {
 public:
  using Self = ColorTransform;
  double redMultiplier = 1;
  double greenMultiplier = 1;
  double blueMultiplier = 1;
  double alphaMultiplier = 1;
  double redOffset = 0;
  double greenOffset = 0;
  double blueOffset = 0;
  double alphaOffset = 0;
  // Writing it gives all pixels this colour (multipliers of 0); alpha stays as it is.
  PROPERTY_ACCESSORS(int, color);

  void construct(double redMultiplier = 1, double greenMultiplier = 1, double blueMultiplier = 1,
                 double alphaMultiplier = 1, double redOffset = 0, double greenOffset = 0, double blueOffset = 0,
                 double alphaOffset = 0);
  int get_color() const;
  int set_color(int value);
  void concat(ColorTransform* inner);  // combines both: the result applies "inner" first, then this transform
  Ref<ColorTransform> clone() const;
  void copyFrom(ColorTransform* other);
  void reset();
  String toString() override;

  HIDDEN void set(double redMultiplier, double greenMultiplier, double blueMultiplier, double alphaMultiplier,
                  double redOffset, double greenOffset, double blueOffset, double alphaOffset);
};

}  // namespace openfl::geom
