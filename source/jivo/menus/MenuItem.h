// Title of a week in the story menu. It moves smoothly to its position in the list, and flashes when the player starts
// the week.
#pragma once

#include "flixel/FlxSprite.h"

namespace jivo::menus {

class MenuItem : public flixel::FlxSprite {
 public:
  using Self = MenuItem;
  void construct(double x, double y, const String& image);

  double targetY = 0;  // position in the list, relative to the selected week
  bool isFlashing = false;
  double time = 0;  // seconds since the item was created

  virtual void startFlashing() { isFlashing = true; }
  void update(double elapsed) override;
};

}  // namespace jivo::menus
