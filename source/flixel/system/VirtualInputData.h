#pragma once

#include "openfl/utils/ByteArray.h"

namespace flixel::system {

// Where the buttons lie in a picture that a mod draws for the pad on the screen: lines of "name = x y width height", as
// FlxAtlasFrames.fromSpriteSheetPacker reads them. Each button is three cells wide: up, under the mouse, held.
class VirtualInputData : public openfl::utils::ByteArrayData {
 public:
  void construct(int cellSize = 45);
};

}  // namespace flixel::system
