// Picture of a keyboard key with its name, to show which key to press.
#pragma once

#include "flixel/group/FlxTypedSpriteGroup.h"

namespace jivo::game {

class KeyCap : public flixel::FlxTypedSpriteGroup {
 public:
  using Self = KeyCap;
  void construct(double x = 0, double y = 0, int key = 0);
};

}  // namespace jivo::game
