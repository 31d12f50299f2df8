#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::utils {

// Colour that is interpolated towards another one. Channels are fractions, so that small steps aren't lost.
class FlxInterpolateColor : public Object {
 public:
  using Self = FlxInterpolateColor;
  double red = 0;
  double green = 0;
  double blue = 0;
  double alpha = 0;
  PROPERTY_ACCESSORS(int, color);

  void construct(int color) { set_color(color); }
  virtual void lerpTo(int color, double ratio);
  void fpsLerpTo(int color, double ratio);  // independent of the frame rate: "ratio" is per 1/60 s
  int get_color();
  int set_color(int value);
  String toString() override;
};

}  // namespace jivo::backend::utils
