// Animated sprite that rotates in steps, as if it had a pre-rendered frame for each angle.
#pragma once

#include <cmath>

#include "flixel/FlxSprite.h"

namespace flixel::addons::display {

class FlxSpriteAniRot : public FlxSprite {
 public:
  // The sheet must have square frames.
  void construct(const Value& animatedGraphic = {}, int rotations = 16, double x = 0, double y = 0) {
    FlxSprite::construct(x, y);
    this->rotations = rotations;
    if (!animatedGraphic.isNull()) loadGraphic(animatedGraphic, true);
  }
  int rotations = 16;

 protected:
  void turn(FlxMatrix* matrix) override {
    const double step = 2 * M_PI / std::max(rotations, 1);
    matrix->rotate(std::round(angle * M_PI / 180 / step) * step);
  }
  bool hasOwnTurn() const override { return true; }
};

}  // namespace flixel::addons::display
