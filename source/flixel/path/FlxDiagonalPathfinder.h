// Finds the shortest way through a map of tiles.
#pragma once

#include "flixel/math/FlxPoint.h"

namespace flixel::tile {
class FlxTilemap;
}

namespace flixel::path {

struct FlxTilemapDiagonalPolicy : Abstract {
  static constexpr int NONE = 0;    // only along rows and columns
  static constexpr int NORMAL = 1;  // a diagonal step is as long as a straight one
  static constexpr int WIDE = 2;    // as long as two: no zigzag without need
};

struct FlxPathSimplifier : Abstract {
  static constexpr int NONE = 0;
  static constexpr int LINE = 1;  // leaves out what lies on a line
  static constexpr int RAY = 2;   // and every corner that can be cut
};

class FlxDiagonalPathfinder : public Object {
 public:
  void construct(int policy = FlxTilemapDiagonalPolicy::WIDE) { diagonalPolicy = policy; }
  int diagonalPolicy = FlxTilemapDiagonalPolicy::WIDE;

  // From one place of the world to the other through the middles of tiles; null when there is no way.
  virtual Array<Ref<math::FlxBasePoint>> findPath(const Ref<tile::FlxTilemap>& map,
                                                  const Ref<math::FlxBasePoint>& start,
                                                  const Ref<math::FlxBasePoint>& end,
                                                  int simplify = FlxPathSimplifier::LINE);
  // The same as indexes in the map's data, from the last to the first.
  virtual Array<int> findPathIndices(const Ref<tile::FlxTilemap>& map, int startIndex, int endIndex);
};

}  // namespace flixel::path
