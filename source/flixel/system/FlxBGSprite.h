// Fills the whole view of its cameras with one colour, whatever their scroll and zoom.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::system {

class FlxBGSprite : public FlxSprite {
 public:
  void construct();
  void draw() override;
};

}  // namespace flixel::system
