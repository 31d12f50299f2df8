// A character's face beside the health bar: normal, losing, or winning if the image has a third cell.
#pragma once

#include "flixel/FlxSprite.h"

namespace jivo::game {

class HealthIcon : public flixel::FlxSprite {
 public:
  using Self = HealthIcon;
  void construct(const String& character = "bf", bool isPlayer = false);

  Ref<flixel::FlxSprite> sprTracker;  // the icon stays beside this sprite
  String curCharacter;
  bool isPlayer = false;
  Map<int, int> healthSteps;  // key: lowest health in percent; value: cell of the image that is shown from there on

  void update(double elapsed) override;
  virtual void setHealthSteps(const Array<Array<int>>& steps);  // each step: lowest health in percent, cell
  virtual void setIcon(const String& character, int width = 150, int height = 150);
};

}  // namespace jivo::game
