// The title of a week in the story menu. It glides to its place in the list, and blinks when it is chosen.
#pragma once

#include "flixel/FlxSprite.h"

namespace jivo::menus {

class MenuItem : public flixel::FlxSprite {
 public:
  using Self = MenuItem;
  void construct(double x, double y, const String& image);

  double targetY = 0;  // the place in the list: 0 is the chosen one
  bool isFlashing = false;
  double time = 0;  // seconds since it was made

  virtual void startFlashing() { isFlashing = true; }
  void update(double elapsed) override;
};

}  // namespace jivo::menus
