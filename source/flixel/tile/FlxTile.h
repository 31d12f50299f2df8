// What all tiles of one kind in a map share. While something is tested against a map, this stands in for
// one of them, with its place.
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

  Function callbackFunction;  // (tile, object) when an object overlaps one
  Class* filter = nullptr;    // of objects of this class only
  Ref<FlxTilemap> tilemap;
  int index = 0;     // the kind
  int mapIndex = 0;  // where in the map's data the one at hand stands
  Ref<graphics::frames::FlxFrame> frame;

  void destroy() override;
};

}  // namespace flixel::tile
