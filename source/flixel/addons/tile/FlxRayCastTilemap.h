// Tilemap with ray casting.
#pragma once

#include "flixel/tile/FlxTilemap.h"

namespace flixel::addons::tile {

class FlxRayCastTilemap : public FlxTilemap {
 public:
  // Returns true if the ray hits a solid tile: "result" is the point, "resultInTiles" the column and row of the tile.
  // "maxTiles" limits the length of the ray; -1 means no limit.
  virtual bool rayCast(const Ref<FlxBasePoint>& start, const Ref<FlxBasePoint>& direction,
                       const Ref<FlxBasePoint>& result = {}, const Ref<FlxBasePoint>& resultInTiles = {},
                       int maxTiles = -1);
};

}  // namespace flixel::addons::tile
