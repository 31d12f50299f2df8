#pragma once

#include "openfl/display/Sprite.h"

namespace flixel::system::ui {

// Dims the game and shows a play symbol, for games that pause while their window has no focus.
class FlxFocusLostScreen : public openfl::display::Sprite {
 public:
  using Self = FlxFocusLostScreen;
  void construct();
  virtual void draw();  // redraws this overlay at the game's current size
};

}  // namespace flixel::system::ui
