// Finds the shortest path through a tile map (A* search).
#pragma once

#include "flixel/math/FlxPoint.h"

namespace flixel::tile {
class FlxTilemap;
}

namespace flixel::path {

struct FlxTilemapDiagonalPolicy : Abstract {
  static constexpr int NONE = 0;    // no diagonal steps
  static constexpr int NORMAL = 1;  // a diagonal step is as long as a straight one
  static constexpr int WIDE = 2;    // a diagonal step counts as two steps, which avoids zigzag paths
};

struct FlxPathSimplifier : Abstract {
  static constexpr int NONE = 0;
  static constexpr int LINE = 1;  // removes points that lie on a straight line between their neighbours
  static constexpr int RAY = 2;   // also removes a point if no solid tile is between its neighbours
};

class FlxDiagonalPathfinder : public Object {
 public:
  void construct(int policy = FlxTilemapDiagonalPolicy::WIDE) { diagonalPolicy = policy; }
  int diagonalPolicy = FlxTilemapDiagonalPolicy::WIDE;

  // Path from one world position to another, through the centres of tiles; null if there is none.
  virtual Array<Ref<math::FlxBasePoint>> findPath(const Ref<tile::FlxTilemap>& map,
                                                  const Ref<math::FlxBasePoint>& start,
                                                  const Ref<math::FlxBasePoint>& end,
                                                  int simplify = FlxPathSimplifier::LINE);
  // The path as tile indices in the map's data, from the end to the start.
  virtual Array<int> findPathIndices(const Ref<tile::FlxTilemap>& map, int startIndex, int endIndex);
};

}  // namespace flixel::path
