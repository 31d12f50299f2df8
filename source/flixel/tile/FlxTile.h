// Properties of all tiles with the same number in a map. During a collision test the FlxTile also gets the position of
// the tile that is tested.
#pragma once

#include "flixel/FlxObject.h"

namespace flixel::graphics::frames {
class FlxFrame;
}

namespace flixel::tile {

class FlxTilemap;

class FlxTile : public FlxObject {
 public:
  using Self = FlxTile;
  void construct(const Ref<FlxTilemap>& tilemap = {}, int index = 0, double width = 0, double height = 0,
                 bool visible = true, int allowCollisions = 0);

  Function callbackFunction;  // called with (tile, object) when an object overlaps a tile with this number
  Class* filter = nullptr;    // if set, callbackFunction is only called for objects of this class
  Ref<FlxTilemap> tilemap;
  int index = 0;     // number of the tile
  int mapIndex = 0;  // index in the map's data of the tile that is tested
  Ref<graphics::frames::FlxFrame> frame;

  void destroy() override;
};

}  // namespace flixel::tile
