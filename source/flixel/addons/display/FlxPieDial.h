// Radial progress bar, which fills by angle like a pie chart: for countdowns, energy and the like.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::addons::display {

struct FlxPieDialShape : Abstract {
  static constexpr int CIRCLE = 0;
  static constexpr int SQUARE = 1;
};

class FlxPieDial : public FlxSprite {
 public:
  using Self = FlxPieDial;
  // "frames" is the number of steps from empty to full. With an "innerRadius" above 0, the dial is a ring.
  void construct(double x = 0, double y = 0, int radius = 10, int color = -1, int frames = 36,
                 int shape = FlxPieDialShape::CIRCLE, bool clockwise = true, int innerRadius = 0);

  PROPERTY(double, amount) = 1;  // filled part of the dial, 0 to 1
  virtual double set_amount(double value);
};

}  // namespace flixel::addons::display
