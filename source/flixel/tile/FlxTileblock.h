// Rectangle that is filled with random tiles: ground, walls, clouds. It is drawn as a single bitmap.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::tile {

class FlxTileblock : public FlxSprite {
 public:
  using Self = FlxTileblock;
  void construct(int x = 0, int y = 0, int width = 0, int height = 0);

  // Fills the rectangle with random tiles. "empties": number of blank tiles among the tiles to choose from; the more
  // there are, the more gaps remain.
  virtual Ref<FlxTileblock> loadTiles(const Value& tileGraphic, int tileWidth = 0, int tileHeight = 0, int empties = 0);
  virtual Ref<FlxTileblock> loadFrames(const Ref<FlxFramesCollection>& tileFrames, int empties = 0);
};

}  // namespace flixel::tile
