// Checkerboard backgrounds, which make the positions of objects visible.
#pragma once

#include "runtime/runtime.h"

namespace openfl::display {
class BitmapData;
}
namespace flixel {
class FlxSprite;
}

namespace flixel::addons::display {

class FlxGridOverlay : public Object {
 public:
  // Creates a sprite with the grid, as large as the game if no size is given. "alternate" shifts every other row by one
  // cell; without it, the grid has vertical stripes.
  static Ref<FlxSprite> create(int cellWidth, int cellHeight, int width = -1, int height = -1, bool alternate = true,
                               int color1 = 0xffe7e6e6, int color2 = 0xffd9d5d5);
  // Draws the grid onto the sprite's bitmap.
  static Ref<FlxSprite> overlay(const Ref<FlxSprite>& sprite, int cellWidth, int cellHeight, int width = -1,
                                int height = -1, bool alternate = true, int color1 = 0x88e7e6e6,
                                int color2 = 0x88d9d5d5);
  static Ref<openfl::display::BitmapData> createGrid(int cellWidth, int cellHeight, int width, int height,
                                                     bool alternate, int color1, int color2);
};

}  // namespace flixel::addons::display
