/*
 * Searches a tile map for the cheapest route between two world positions and turns it into a list
 * of points. findPath() converts both positions to tile indices, lets findPathIndices() search,
 * reverses the result into tile centres and then drops points that the chosen simplifier finds
 * needless. A null result of the search, for a position off the map, a solid tile or an
 * unreachable end, is passed on as null.
 */
#include "flixel/path/FlxDiagonalPathfinder.h"

#include <functional>
#include <queue>

#include "flixel/tile/FlxTilemap.h"

namespace flixel::path {

using math::FlxBasePoint;
using Points = Array<Ref<FlxBasePoint>>;

// A* search: continues at the tile with the lowest sum of distance so far and minimum distance to the end.
Array<int> FlxDiagonalPathfinder::findPathIndices(const Ref<tile::FlxTilemap>& map, int start, int end) {
  const int width = map->widthInTiles, height = map->heightInTiles, count = map->totalTiles;
  if (start < 0 || end < 0 || start >= count || end >= count) return nullptr;
  const Array<int> solid = map->getData(true);
  if (solid[start] || solid[end]) return nullptr;
  const int diagonal = diagonalPolicy == FlxTilemapDiagonalPolicy::NORMAL ? 1 : 2;
  const bool diagonals = diagonalPolicy != FlxTilemapDiagonalPolicy::NONE;
  // The estimate must never exceed the real cost, or the first path to reach the end might not be
  // the shortest. For 3 columns and 2 rows it is 3 if a diagonal step costs 1, and 5 otherwise,
  // since a diagonal step of cost 2 saves nothing.
  auto heuristic = [&](int from) {
    int dx = std::abs(from % width - end % width), dy = std::abs(from / width - end / width);
    return diagonals && diagonal == 1 ? std::max(dx, dy) : dx + dy;
  };

  // -1 means not reached yet. The start tile keeps -1 in "previous", because no step can improve
  // its distance of 0; this ends the walk back from the end.
  std::vector<int> distance(count, -1), previous(count, -1);
  using Entry = std::pair<int, int>;
  std::priority_queue<Entry, std::vector<Entry>, std::greater<>> open;
  distance[start] = 0;
  open.emplace(heuristic(start), start);
  while (!open.empty()) {
    const auto [total, at] = open.top();
    open.pop();
    if (at == end) break;
    if (total > distance[at] + heuristic(at)) continue;  // outdated: a shorter path to this tile was found
    const int column = at % width, row = at / width;
    // Checks column and row separately: a bare index would let a step off the right edge land on
    // the first tile of the next row.
    auto free = [&](int x, int y) { return x >= 0 && y >= 0 && x < width && y < height && !solid[y * width + x]; };
    for (int dy = -1; dy <= 1; ++dy)
      for (int dx = -1; dx <= 1; ++dx) {
        const bool across = dx && dy;
        if ((!dx && !dy) || (across && !diagonals) || !free(column + dx, row + dy)) continue;
        if (across && (!free(column + dx, row) || !free(column, row + dy))) continue;  // no corner cutting
        const int next = at + dy * width + dx, newDistance = distance[at] + (across ? diagonal : 1);
        // Only a strictly shorter way replaces a known one. The queue can't change an entry, so
        // the tile is added again and the old entry is skipped when it comes up.
        if (distance[next] >= 0 && distance[next] <= newDistance) continue;
        distance[next] = newDistance;
        previous[next] = at;
        open.emplace(newDistance + heuristic(next), next);
      }
  }
  if (distance[end] < 0) return nullptr;
  Array<int> found = Array<int>::make();
  for (int at = end; at >= 0; at = previous[at]) found.push(at);
  return found;
}

static bool inLine(const Ref<FlxBasePoint>& a, const Ref<FlxBasePoint>& b, const Ref<FlxBasePoint>& c) {
  // The cross product is 0 if the points are in line. (0, 0), (16, 0), (16, 16) give 256, so that
  // corner stays.
  return std::abs((b->x - a->x) * (c->y - a->y) - (b->y - a->y) * (c->x - a->x)) < 1e-6;
}

Points FlxDiagonalPathfinder::findPath(const Ref<tile::FlxTilemap>& map, const Ref<FlxBasePoint>& start,
                                       const Ref<FlxBasePoint>& end, int simplify) {
  Array<int> indices = findPathIndices(map, map->getTileIndexByCoords(start), map->getTileIndexByCoords(end));
  if (!indices) return nullptr;
  Points way = Points::make();
  for (int i = indices.length() - 1; i >= 0; --i) way.push(map->getTileCoordsByIndex(indices[i], true));
  // The path starts and ends exactly at the given points, not at the centres of their tiles.
  way.set(0, start->clone());
  // Start and end in the same tile give a single index; the end is then added, so a path has at
  // least two points.
  if (way.length() == 1)
    way.push(end->clone());
  else
    way.set(way.length() - 1, end->clone());
  // After a removal "i" stays, so the next point is tested against the same predecessor. The first
  // and last points are never removed.
  for (int i = 1; simplify != FlxPathSimplifier::NONE && i + 1 < way.length();)
    if (inLine(way[i - 1], way[i], way[i + 1]) ||
        (simplify == FlxPathSimplifier::RAY && map->ray(way[i - 1], way[i + 1])))
      way.removeAt(i);
    else
      ++i;
  return way;
}

}  // namespace flixel::path
