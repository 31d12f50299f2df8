// One colour over all of each camera, wherever that looks.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::system {

class FlxBGSprite : public FlxSprite {
 public:
  void construct();
  void draw() override;
};

}  // namespace flixel::system
