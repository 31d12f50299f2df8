// A map that can be looked through in any direction.
#pragma once

#include "flixel/tile/FlxTilemap.h"

namespace flixel::addons::tile {

class FlxRayCastTilemap : public FlxTilemap {
 public:
  // True when the ray meets something solid: "result" is where, "resultInTiles" in which tile. "maxTiles"
  // limits how far it goes.
  virtual bool rayCast(const Ref<FlxBasePoint>& start, const Ref<FlxBasePoint>& direction,
                       const Ref<FlxBasePoint>& result = {}, const Ref<FlxBasePoint>& resultInTiles = {},
                       int maxTiles = -1);
};

}  // namespace flixel::addons::tile
