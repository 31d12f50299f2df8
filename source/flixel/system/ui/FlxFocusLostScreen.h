#pragma once

#include "openfl/display/Sprite.h"

namespace flixel::system::ui {

// Dims the game and shows a play sign: for games that stand still while their window isn't in front.
class FlxFocusLostScreen : public openfl::display::Sprite {
 public:
  using Self = FlxFocusLostScreen;
  void construct();
  virtual void draw();  // anew, as large as the game is now
};

}  // namespace flixel::system::ui
