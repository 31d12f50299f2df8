#include "flixel/addons/tile/FlxRayCastTilemap.h"

#include <cmath>

namespace flixel::addons::tile {

bool FlxRayCastTilemap::rayCast(const Ref<FlxBasePoint>& start, const Ref<FlxBasePoint>& direction,
                                const Ref<FlxBasePoint>& result, const Ref<FlxBasePoint>& resultInTiles, int maxTiles) {
  const double length = direction->get_length();
  if (length == 0) return false;
  // Without a limit, the ray is long enough to cross the whole map from any start.
  const double far = maxTiles >= 0 ? maxTiles * std::max<double>(scaledTileWidth, scaledTileHeight)
                                   : std::hypot(start->x - x, start->y - y) + width + height;
  const double wayX = direction->x / length, wayY = direction->y / length;
  Ref<FlxBasePoint> end = FlxPoint::get(start->x + wayX * far, start->y + wayY * far), hit = FlxPoint::get();
  const bool found = !ray(start, end, hit);
  if (found && result) result->copyFrom(hit);
  if (found && resultInTiles)  // looks slightly further along the ray, because "hit" is on the edge between two tiles
    resultInTiles->set(std::floor((hit->x - x) / scaledTileWidth + wayX * 1e-6),
                       std::floor((hit->y - y) / scaledTileHeight + wayY * 1e-6));
  end->put();
  hit->put();
  return found;
}

}  // namespace flixel::addons::tile
