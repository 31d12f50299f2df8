#pragma once

#include "openfl/utils/ByteArray.h"

namespace flixel::system {

// Positions of the buttons in the sprite sheet that a mod provides for an on-screen gamepad: lines of "name = x y width
// height", as FlxAtlasFrames.fromSpriteSheetPacker reads them. Each button has three cells side by side: normal, under
// the mouse, pressed.
class VirtualInputData : public openfl::utils::ByteArrayData {
 public:
  void construct(int cellSize = 45);
};

}  // namespace flixel::system
