#pragma once

#include "runtime/runtime.h"

namespace jivo::game {

// Rating such as "A", for songs that are played with at least a certain accuracy.
class ComboRating : public Object {
 public:
  void construct(double percent, const String& rating, int color) {
    this->percent = percent;
    this->rating = rating;
    this->color = color;
  }

  double percent = 0;  // lowest accuracy for this rating, 0 to 1
  String rating;
  int color = 0;
};

}  // namespace jivo::game
