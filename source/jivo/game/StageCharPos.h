// Position of one or more characters on a stage. The position is added to the screen only to mark the z-order of its
// characters.
#pragma once

#include "flixel/FlxObject.h"

namespace jivo::game {

class Character;

class StageCharPos : public flixel::FlxObject {
 public:
  using Self = StageCharPos;
  void construct();

  double charSpacingX = 20;  // distance between characters that share the position
  double charSpacingY = 0;
  double camxoffset = 0;
  double camyoffset = 0;
  double skewX = 0;
  double skewY = 0;
  double alpha = 1;
  bool flipX = false;  // the characters face left
  Lazy<flixel::math::FlxBasePoint> scale;

  void destroy() override;
  // Moves a character to this position. Scale, skew, alpha and camera offset are combined with the character's own.
  virtual void prepareCharacter(const Ref<Character>& character, double id = 0);
};

}  // namespace jivo::game
