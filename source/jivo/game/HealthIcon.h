// A character's face beside the health bar: usual, losing, and winning where the picture has one.
#pragma once

#include "flixel/FlxSprite.h"

namespace jivo::game {

class HealthIcon : public flixel::FlxSprite {
 public:
  using Self = HealthIcon;
  void construct(const String& character = "bf", bool isPlayer = false);

  Ref<flixel::FlxSprite> sprTracker;  // it stays beside this one
  String curCharacter;
  bool isPlayer = false;
  Map<int, int> healthSteps;  // from that many percent up, the cell shown

  void update(double elapsed) override;
  virtual void setHealthSteps(const Array<Array<int>>& steps);  // pairs of percent and cell
  virtual void setIcon(const String& character, int width = 150, int height = 150);
};

}  // namespace jivo::game
