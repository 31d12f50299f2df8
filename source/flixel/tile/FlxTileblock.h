// A rectangle filled with tiles by chance: ground, walls, clouds. One object, and one picture.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::tile {

class FlxTileblock : public FlxSprite {
 public:
  using Self = FlxTileblock;
  void construct(int x = 0, int y = 0, int width = 0, int height = 0);

  // "empties": how many blank cells are in the lot with those of the sheet.
  virtual Ref<FlxTileblock> loadTiles(const Value& tileGraphic, int tileWidth = 0, int tileHeight = 0, int empties = 0);
  virtual Ref<FlxTileblock> loadFrames(const Ref<FlxFramesCollection>& tileFrames, int empties = 0);
};

}  // namespace flixel::tile
