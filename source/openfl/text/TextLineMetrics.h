#pragma once

#include "runtime/runtime.h"

namespace openfl::text {

// Metrics of a line of text, in pixels.
class TextLineMetrics : public Object {
 public:
  double ascent = 0;
  double descent = 0;
  double height = 0;  // including the leading
  double leading = 0;
  double width = 0;
  double x = 0;

  void construct(double x, double width, double height, double ascent, double descent, double leading) {
    this->x = x;
    this->width = width;
    this->height = height;
    this->ascent = ascent;
    this->descent = descent;
    this->leading = leading;
  }
};

}  // namespace openfl::text
