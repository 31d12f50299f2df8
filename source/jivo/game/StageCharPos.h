// Where the characters of one position stand on a stage. As a member of the screen it does nothing but mark
// between which props they are drawn.
#pragma once

#include "flixel/FlxObject.h"

namespace jivo::game {

class Character;

class StageCharPos : public flixel::FlxObject {
 public:
  using Self = StageCharPos;
  void construct();

  double charSpacingX = 20;  // from one character to the next, where several share the place
  double charSpacingY = 0;
  double camxoffset = 0;
  double camyoffset = 0;
  double skewX = 0;
  double skewY = 0;
  double alpha = 1;
  bool flipX = false;  // they face left
  Lazy<flixel::math::FlxBasePoint> scale;

  void destroy() override;
  // Puts one there: takes the place over, and adds the looks to its own.
  virtual void prepareCharacter(const Ref<Character>& character, double id = 0);
};

}  // namespace jivo::game
