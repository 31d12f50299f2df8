/*
 * Keeps a map as one tile number per cell, and draws, edits, searches and collides it by these
 * numbers. All loaders end in loadMapFromArray(), which stores size and numbers and then assigns
 * the frames, whereupon set_frames() makes one FlxTile per number. Cells with the same number
 * share that FlxTile, so a collision test first moves it to the tested cell. Drawing goes camera
 * by camera: the buffer finds the visible cells, and only these are drawn. Tile properties are set
 * after loading, since loading makes new FlxTiles.
 */
#include "flixel/tile/FlxTilemap.h"

#include <array>
#include <cmath>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/graphics/frames/FlxImageFrame.h"
#include "flixel/graphics/frames/FlxTileFrames.h"
#include "flixel/group/FlxTypedGroup.h"
#include "flixel/system/FlxAssets.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/ColorTransform.h"
#include "runtime/Stack.h"
#include "runtime/Std.h"

namespace flixel::tile {

using graphics::frames::FlxTileFrames;
using util::FlxDirectionFlags;

void FlxTile::construct(const Ref<FlxTilemap>& map, int newIndex, double width, double height, bool shown,
                        int collisions) {
  FlxObject::construct(0, 0, width, height);
  immovable = true;
  moves = false;
  tilemap = map;
  index = newIndex;
  visible = shown;
  allowCollisions = collisions;
}

void FlxTile::destroy() {
  callbackFunction = nullptr;
  tilemap = nullptr;
  frame = nullptr;
  FlxObject::destroy();
}

void FlxTilemap::construct() {
  scale = FlxPoint::get(1, 1);
  offset = FlxPoint::get();
  colorTransform = make<openfl::geom::ColorTransform>();
  buffer_ = make<FlxTilemapBuffer>();
  _data = Array<int>::make();
  _tileObjects = Array<Ref<FlxTile>>::make();
  flixelType = FlxType::TILEMAP;
  FlxObject::construct();
  immovable = true;
  moves = false;
}

// The tiles are destroyed while the list still holds them. Setting frames to null then runs
// set_frames(), which gives up the graphic and returns before making new tiles.
void FlxTilemap::destroy() {
  for (Ref<FlxTile> tile : _tileObjects)
    if (tile) tile->destroy();
  _tileObjects.clear();
  _data.clear();
  widthInTiles_ = heightInTiles_ = 0;
  frames = nullptr;
  shader = nullptr;
  FlxObject::destroy();
}

// ---- Loading

namespace {

constexpr int kMostTiles = 1 << 24;

// Parts that aren't numbers are skipped and lines without numbers dropped, so a comma at the end
// of a row or an empty last line adds no tiles.
Array<Array<int>> readRows(const String& text) {
  auto rows = Array<Array<int>>::make();
  if (!text) return rows;
  for (String line : text.split("\n")) {
    auto row = Array<int>::make();
    for (String number : line.split(","))
      if (Null<int> tile = Std::parseInt(number)) row.push(*tile);
    if (row.length() > 0) rows.push(row);
  }
  return rows;
}

}  // namespace

Ref<FlxTilemap> FlxTilemap::loadMapFromCSV(const String& mapData, const Value& tileGraphic, int tileWide, int tileHigh,
                                           int autoTile, int startingIndex, int drawIndex, int collideIndex) {
  // Text of only digits and separators is the map itself; any other character, such as a letter,
  // makes it the name of a text to load. Empty text gives no rows, which loadMapFromArray()
  // rejects.
  bool isText = mapData.view().find_first_not_of("0123456789-, \t\r\n") == std::string_view::npos;
  return loadMapFrom2DArray(readRows(isText ? mapData : system::FlxAssets::getText(mapData)), tileGraphic, tileWide,
                            tileHigh, autoTile, startingIndex, drawIndex, collideIndex);
}

// The first row determines the width of the map.
Ref<FlxTilemap> FlxTilemap::loadMapFrom2DArray(const Array<Array<int>>& rows, const Value& tileGraphic, int tileWide,
                                               int tileHigh, int autoTile, int startingIndex, int drawIndex,
                                               int collideIndex) {
  const int height = rows ? rows.length() : 0, width = height ? rows[0].length() : 0;
  auto data = Array<int>::make();
  // Dividing avoids an overflow of width * height. If the map is too large, data stays empty and
  // loadMapFromArray() reports the error. A null row becomes a row of zeros.
  if (width > 0 && height <= kMostTiles / width)
    for (Array<int> row : rows)
      for (int x = 0; x < width; ++x) data.push(row ? row[x] : 0);
  return loadMapFromArray(data, width, height, tileGraphic, tileWide, tileHigh, autoTile, startingIndex, drawIndex,
                          collideIndex);
}

Ref<FlxTilemap> FlxTilemap::loadMapFromGraphic(const Value& mapGraphic, bool invert, int blowUp,
                                               const Array<int>& colorMap, const Value& tileGraphic, int tileWide,
                                               int tileHigh, int autoTile, int startingIndex, int drawIndex,
                                               int collideIndex) {
  Ref<FlxGraphic> loaded = FlxG::bitmap->add(mapGraphic);
  Ref<openfl::display::BitmapData> picture = loaded ? loaded->bitmap.value : nullptr;
  // Each pixel becomes a square of tiles: 10 by 5 pixels with a blowUp of 2 give 20 by 10 tiles,
  // and the tile at x = 3 reads pixel 3 / 2 = 1.
  blowUp = std::clamp(blowUp, 1, 64);
  const int width = picture ? picture->width * blowUp : 0, height = picture ? picture->height * blowUp : 0;
  auto data = Array<int>::make();
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      const int color = picture->getPixel(x / blowUp, y / blowUp);
      int tile = (color == 0) != invert;
      if (colorMap) {
        tile = 0;
        // The tile is the index of the pixel's colour in colorMap, compared without alpha. A
        // colour that isn't listed gives 0, the same as the colour at index 0.
        for (int i = 0; i < colorMap.length() && !tile; ++i)
          if ((colorMap[i] & 0xffffff) == color) tile = i;
      }
      data.push(tile);
    }
  return loadMapFromArray(data, width, height, tileGraphic, tileWide, tileHigh, autoTile, startingIndex, drawIndex,
                          collideIndex);
}

Ref<FlxTilemap> FlxTilemap::loadMapFromArray(const Array<int>& mapData, int width, int height, const Value& tileGraphic,
                                             int tileWide, int tileHigh, int autoTiling, int startingIndex,
                                             int drawIndex, int collideIndex) {
  if (!mapData || width <= 0 || height <= 0 || height > kMostTiles / width) {
    FlxG::log->error("A map needs tiles in rows of equal length");
    return this;
  }
  auto_ = autoTiling;
  const bool automatic = auto_ != FlxTilemapAutoTiling::OFF;
  // These come before the frames, because set_frames() numbers the tiles by them. Auto-tiling
  // gives filled cells numbers from 1 up and leaves 0 for empty ones, so number 1 gets the first
  // frame and is the first to be drawn and to collide.
  startingIndex_ = automatic ? 1 : std::max(startingIndex, 0);
  drawIndex_ = automatic ? 1 : drawIndex;
  collideIndex_ = automatic ? 1 : collideIndex;
  widthInTiles_ = width;
  heightInTiles_ = height;
  // A copy, because auto-tiling and setTile() write to it. It is then cut or extended, so that it
  // has exactly one number for each cell.
  _data = mapData.copy();
  _data.resize(totalTiles);

  auto given = tileGraphic.to<Ref<FlxFramesCollection>>();
  Ref<FlxGraphic> sheet = given ? nullptr : FlxG::bitmap->add(tileGraphic);
  if (sheet) {
    // A missing height is taken from the width, or else from the picture, as for a single row of
    // tiles; a missing width equals the height. Without sizes, 64 by 16 pixels give four tiles of
    // 16 by 16.
    if (tileHigh <= 0) tileHigh = tileWide > 0 ? tileWide : sheet->height.get();
    if (tileWide <= 0) tileWide = tileHigh;
    given = FlxTileFrames::fromGraphic(sheet, FlxPoint::weak(tileWide, tileHigh));
  }
  frames = given;
  // Waits until all numbers are stored, since each tile looks at its neighbours. Writing in place
  // works because a filled tile gets at least 1 and so still counts as filled.
  if (automatic)
    for (int i = 0; i < totalTiles; ++i) autoTile(i);
  return this;
}

// A collection with frames replaces all tile objects, so collisions and callbacks from
// setTileProperties() must be set again afterwards. With null or an empty collection, the tile
// objects stay.
Ref<FlxFramesCollection> FlxTilemap::set_frames(const Ref<FlxFramesCollection>& value) {
  if (Ref<FlxGraphic> old = get_graphic()) old->decrementUseCount();
  frames.value = value;
  if (!value || value->numFrames == 0) return value;
  if (Ref<FlxGraphic> sheet = value->parent) sheet->incrementUseCount();
  tileWidth = value->frames[0]->sourceSize->x;
  tileHeight = value->frames[0]->sourceSize->y;
  _tileObjects.clear();
  // The position in the list is the tile's number. With 4 frames and a startingIndex_ of 1, five
  // objects are made: number 0 has no frame, and number 1 shows frame 0.
  for (int i = 0; i < value->numFrames + startingIndex_; ++i) {
    auto tile = make<FlxTile>(Ref<FlxTilemap>(this), i, tileWidth, tileHeight, i >= drawIndex_,
                              i >= collideIndex_ ? allowCollisions.value : FlxDirectionFlags::NONE);
    if (i >= startingIndex_) tile->frame = value->frames[i - startingIndex_];
    _tileObjects.push(tile);
  }
  return value;
}

// With a width of 2, the tiles 0, 1, 1, 0 become the lines "0, 1" and "1, 0"; with a width of 0, a
// single line. With invert, 0 is written as 1 and other numbers as 0.
String FlxTilemap::arrayToCSV(const Array<int>& data, int width, bool invert) {
  std::string text;
  for (int i = 0; i < data.length(); ++i) {
    if (i > 0) text += width > 0 && i % width == 0 ? "\n" : ", ";
    text += std::to_string(invert ? data[i] == 0 : data[i]);
  }
  return text;
}

// ---- Auto-tiling

namespace {

constexpr int Up = 1, Right = 2, Down = 4, Left = 8;
constexpr int UpRight = 16, DownRight = 32, DownLeft = 64, UpLeft = 128;

// Returns the index of the frame for a bit mask of filled neighbours. Diagonal neighbours count only if both tiles next
// to them are filled. That leaves 47 masks; the frames have the same order as the masks.
int fullPicture(int mask) {
  // Filled once, on the first call. Masks of sides alone keep their values 0 to 15; the next valid
  // one, Up and Right with UpRight (19), gets 16, and all eight neighbours (255) get 46.
  static const std::array<uint8_t, 256> pictures = [] {
    std::array<uint8_t, 256> all{};
    uint8_t next = 0;
    for (int m = 0; m < 256; ++m) {
      auto loose = [m](int corner, int sides) { return (m & corner) && (m & sides) != sides; };
      if (!loose(UpRight, Up | Right) && !loose(DownRight, Down | Right) && !loose(DownLeft, Down | Left) &&
          !loose(UpLeft, Up | Left))
        all[m] = next++;
    }
    return all;
  }();
  // Removes corners that don't count, as masks with such corners have no picture of their own. Up
  // and UpRight without Right, 17, becomes 1.
  for (auto [corner, sides] : {std::pair(UpRight, Up | Right), std::pair(DownRight, Down | Right),
                               std::pair(DownLeft, Down | Left), std::pair(UpLeft, Up | Left)})
    if ((mask & sides) != sides) mask &= ~corner;
  return pictures[mask];
}

}  // namespace

// Sets the tile's number, depending on which neighbours are filled. Tiles outside of the map count as filled.
void FlxTilemap::autoTile(int index) {
  if (_data[index] <= 0) return;
  const int x = index % widthInTiles, y = index / widthInTiles;
  int mask = filled(x, y - 1, true) * Up | filled(x + 1, y, true) * Right | filled(x, y + 1, true) * Down |
             filled(x - 1, y, true) * Left;
  const int corners = filled(x + 1, y - 1, true) * UpRight | filled(x + 1, y + 1, true) * DownRight |
                      filled(x - 1, y + 1, true) * DownLeft | filled(x - 1, y - 1, true) * UpLeft;
  // ALT differs from the plain mask of sides only when all four sides are filled. Then a missing
  // corner selects the picture, and the first one in this order wins: without the lower right
  // corner, mask becomes 8 and the tile's number 9.
  if (auto_ == FlxTilemapAutoTiling::FULL)
    mask = fullPicture(mask | corners);
  else if (auto_ == FlxTilemapAutoTiling::ALT && mask == 15)
    mask = !(corners & DownRight)  ? 8
           : !(corners & UpRight)  ? 4
           : !(corners & UpLeft)   ? 2
           : !(corners & DownLeft) ? 1
                                   : 15;
  // A tile without neighbours has mask 0, but the number 0 means empty, so numbers start at 1.
  _data.set(index, mask + 1);
}

bool FlxTilemap::setTile(int x, int y, int tile, bool updateGraphics) {
  return inside(x, y) && setTileByIndex(y * widthInTiles + x, tile, updateGraphics);
}

bool FlxTilemap::setTileByIndex(int index, int tile, bool updateGraphics) {
  if (index < 0 || index >= totalTiles) return false;
  _data.set(index, tile);
  if (!updateGraphics || auto_ == FlxTilemapAutoTiling::OFF) return true;
  // A change also affects the pictures of the cells around it, so the block of 3 by 3 cells is
  // numbered again. Testing x and y separately keeps the block from wrapping into another row at
  // the map's edge.
  for (int y = index / widthInTiles - 1, row = 0; row < 3; ++row, ++y)
    for (int x = index % widthInTiles - 1, column = 0; column < 3; ++column, ++x)
      if (inside(x, y)) autoTile(y * widthInTiles + x);
  return true;
}

void FlxTilemap::setTileProperties(int tile, int collisions, const Function& callback, Class* callbackFilter,
                                   int range) {
  // Added in 64 bits, so that a large range can't overflow. Numbers outside the list are skipped:
  // tile -2 with a range of 4 changes only 0 and 1.
  const int end = std::min<int64_t>(int64_t{tile} + std::max(range, 1), _tileObjects.length());
  for (int i = std::max(tile, 0); i < end; ++i) {
    Ref<FlxTile> kind = _tileObjects[i];
    kind->allowCollisions = collisions;
    kind->callbackFunction = callback;
    kind->filter = callbackFilter;
  }
}

// ---- Tile queries

int FlxTilemap::getTileIndexByCoords(const Ref<FlxBasePoint>& coord) {
  // A plain cast would round towards 0. With tiles of 16 pixels, a point 5 pixels left of the map
  // is at -0.31, which has to give column -1 and not 0.
  const int column = static_cast<int>(std::floor((coord->x - x) / get_scaledTileWidth()));
  const int row = static_cast<int>(std::floor((coord->y - y) / get_scaledTileHeight()));
  coord->putWeak();
  return inside(column, row) ? row * widthInTiles + column : -1;
}

Ref<FlxBasePoint> FlxTilemap::getTileCoordsByIndex(int index, bool midpoint) {
  const double half = midpoint ? 0.5 : 0;
  return widthInTiles <= 0 ? FlxPoint::get(x, y)
                           : FlxPoint::get(x + (index % widthInTiles + half) * get_scaledTileWidth(),
                                           y + (index / widthInTiles + half) * get_scaledTileHeight());
}

Array<int> FlxTilemap::getTileInstances(int tile) {
  // Stays null if no cell has this number; getTileCoords() passes the null on, so callers must
  // expect it.
  Array<int> found;
  for (int i = 0; i < totalTiles; ++i) {
    if (_data[i] != tile) continue;
    if (!found) found = Array<int>::make();
    found.push(i);
  }
  return found;
}

Array<Ref<FlxBasePoint>> FlxTilemap::getTileCoords(int tile, bool midpoint) {
  Array<int> instances = getTileInstances(tile);
  if (!instances) return nullptr;
  auto places = Array<Ref<FlxBasePoint>>::make();
  for (int index : instances) places.push(getTileCoordsByIndex(index, midpoint));
  return places;
}

int FlxTilemap::getTileCollisions(int tile) {
  Ref<FlxTile> kind = _tileObjects[tile];
  return kind ? kind->allowCollisions.value : FlxDirectionFlags::NONE;
}

Array<int> FlxTilemap::getData(bool simple) {
  if (!simple) return _data;
  Array<int> solid = Array<int>::make();
  solid.reserve(totalTiles);
  for (int i = 0; i < totalTiles; ++i) solid.push(getTileCollisions(_data[i]) != FlxDirectionFlags::NONE);
  return solid;
}

Ref<FlxSprite> FlxTilemap::tileToSprite(int tileX, int tileY, int newTile, const Function& spriteFactory) {
  // Looked up before setTile() changes the cell's number, as the sprite shows the old tile.
  Ref<FlxTile> kind = inside(tileX, tileY) ? _tileObjects[getTile(tileX, tileY)] : nullptr;
  const double left = x + tileX * get_scaledTileWidth(), top = y + tileY * get_scaledTileHeight();
  Ref<graphics::frames::FlxImageFrame> picture;
  if (kind && kind->frame)
    picture = graphics::frames::FlxImageFrame::fromGraphic(kind->frame->parent, kind->frame->frame);
  setTile(tileX, tileY, newTile);
  if (spriteFactory)
    return spriteFactory(Record{{"graphic", picture},
                                {"x", left},
                                {"y", top},
                                {"scale", scale->clone()},
                                {"alpha", alpha},
                                {"blend", blend}})
        .to<Ref<FlxSprite>>();
  auto sprite = make<FlxSprite>(left, top);
  sprite->frames = picture;
  sprite->scale->copyFrom(scale);
  sprite->updateHitbox();
  sprite->alpha = alpha;
  sprite->blend = blend;
  return sprite;
}

Array<Ref<FlxBasePoint>> FlxTilemap::findPath(const Ref<FlxBasePoint>& start, const Ref<FlxBasePoint>& end,
                                              int simplify, int diagonalPolicy) {
  return make<path::FlxDiagonalPathfinder>(diagonalPolicy)->findPath(this, start, end, simplify);
}

Array<Ref<FlxBasePoint>> FlxTilemap::findPathCustom(const Ref<path::FlxDiagonalPathfinder>& pathfinder,
                                                    const Ref<FlxBasePoint>& start, const Ref<FlxBasePoint>& end,
                                                    int simplify) {
  return pathfinder->findPath(this, start, end, simplify);
}

// Grid traversal (DDA) along the line. Coordinates are in tiles; "at" is the position on the line, 0 to 1.
bool FlxTilemap::ray(const Ref<FlxBasePoint>& start, const Ref<FlxBasePoint>& end, const Ref<FlxBasePoint>& result,
                     double) {
  const double wide = get_scaledTileWidth(), high = get_scaledTileHeight();
  const double fromX = (start->x - x) / wide, fromY = (start->y - y) / high;
  const double wayX = (end->x - start->x) / wide, wayY = (end->y - start->y) / high;
  double at = 0, last = totalTiles > 0 ? 1 : -1;
  auto clip = [&](double from, double way, int size) {  // cuts the line to the part inside the map
    if (way == 0) {
      if (from < 0 || from >= size) last = -1;
      return;
    }
    // Starting at -2 with a way of 4 in a map 10 tiles wide, the line enters at 2 / 4 = 0.5 and
    // leaves at 12 / 4 = 3, so at becomes 0.5 and last stays 1. Going left or up swaps the two
    // borders, hence min and max.
    at = std::max(at, std::min(-from / way, (size - from) / way));
    last = std::min(last, std::max(-from / way, (size - from) / way));
  };
  clip(fromX, wayX, widthInTiles);
  clip(fromY, wayY, heightInTiles);
  if (!(at <= last)) return true;

  // A line that enters through the right border of a map 10 tiles wide starts at exactly 10, which
  // clamp() turns into the last column, 9.
  int column = std::clamp(static_cast<int>(std::floor(fromX + wayX * at)), 0, widthInTiles - 1);
  int row = std::clamp(static_cast<int>(std::floor(fromY + wayY * at)), 0, heightInTiles - 1);
  // Where the line leaves a cell: from 0.5 with a way of 2, it leaves cell 0 at (1 - 0.5) / 2 =
  // 0.25. Without movement in this direction the result is 2, which is past the line's end, so the
  // other direction decides.
  auto crossing = [](int cell, double from, double way) { return way == 0 ? 2 : (cell + (way > 0) - from) / way; };
  while (at <= last && inside(column, row)) {
    if (getTileCollisions(_data[row * widthInTiles + column]) != FlxDirectionFlags::NONE) {
      if (result) result->set(start->x + (end->x - start->x) * at, start->y + (end->y - start->y) * at);
      return false;
    }
    const double nextX = crossing(column, fromX, wayX), nextY = crossing(row, fromY, wayY);
    at = std::min(nextX, nextY);
    if (nextX < nextY)
      column += wayX > 0 ? 1 : -1;
    else
      row += wayY > 0 ? 1 : -1;
  }
  return true;
}

// ---- Collisions

// Prepares a collision test with one tile. Returns the FlxTile that all tiles with the same number share, after setting
// its position and movement to those of the tested tile.
FlxTile* FlxTilemap::prepareTile(int index, double mapX, double mapY) {
  FlxTile* tile = _tileObjects[_data[index]];
  if (!tile) return nullptr;
  tile->width = get_scaledTileWidth();
  tile->height = get_scaledTileHeight();
  tile->setPosition(mapX + index % widthInTiles * tile->width, mapY + index / widthInTiles * tile->height);
  // The tile gets the same movement as the map: if the map went from 0 to 4 and the tile is now at
  // 36, its last position is 32. All this holds only until the next call for a tile with the same
  // number.
  tile->last->set(tile->x - (x - last->x), tile->y - (y - last->y));
  tile->mapIndex = index;
  return tile;
}

// Takes a rectangle relative to the map and returns its first and last cells, both included; a
// first beyond the last means none. Touching isn't overlapping: with tiles of 16 pixels, left 16
// and wide 16 end at ceil(32 / 16) - 1 = 1, so only column 1 is in.
FlxTilemap::Span FlxTilemap::tilesIn(double left, double top, double wide, double high) {
  const double tileWide = get_scaledTileWidth(), tileHigh = get_scaledTileHeight();
  if (tileWide <= 0 || tileHigh <= 0) return {0, 0, -1, -1};
  auto at = [](double place, int low, int high) { return static_cast<int>(std::clamp<double>(place, low, high)); };
  return {at(std::floor(left / tileWide), 0, widthInTiles), at(std::floor(top / tileHigh), 0, heightInTiles),
          at(std::ceil((left + wide) / tileWide) - 1, -1, widthInTiles - 1),
          at(std::ceil((top + high) / tileHigh) - 1, -1, heightInTiles - 1)};
}

bool FlxTilemap::meet(FlxTile* tile, FlxObject* object, const Function& callback, bool flip) {
  if (!callback) return true;
  return (flip ? callback(object, tile) : callback(tile, object)).toBool();
}

bool FlxTilemap::overlapsWithCallback(const Ref<FlxObject>& object, const Function& callback, bool flip,
                                      const Ref<FlxBasePoint>& position) {
  if (object.get() == this) return false;
  const double mapX = position ? position->x.value : x.value, mapY = position ? position->y.value : y.value;
  const Span in = tilesIn(object->x - mapX, object->y - mapY, object->width, object->height);
  bool found = false;
  for (int row = in.top; row <= in.bottom; ++row)
    for (int column = in.left; column <= in.right; ++column) {
      Ref<FlxTile> tile = prepareTile(row * widthInTiles + column, mapX, mapY);
      if (!tile) continue;
      // Tiles that aren't solid never count as an overlap, but their callbackFunction is still
      // called. For a solid tile, the callback must accept the pair first. The loops go on after a
      // hit, so that the other tiles in reach get their calls too.
      const bool solid = tile->allowCollisions != FlxDirectionFlags::NONE;
      if (solid && !meet(tile, object, callback, flip)) continue;
      if (tile->callbackFunction && (!tile->filter || object->getClass()->extends(tile->filter)))
        tile->callbackFunction(tile, object);
      found = found || solid;
    }
  return found;
}

bool FlxTilemap::overlaps(FlxBasic* objectOrGroup, bool inScreenSpace, FlxCamera* camera) {
  return overlapsAt(x, y, objectOrGroup, inScreenSpace, camera);
}

bool FlxTilemap::overlapsAt(double atX, double atY, FlxBasic* objectOrGroup, bool inScreenSpace, FlxCamera* camera) {
  if (Ref<FlxTypedGroup> group = group::groupOf(objectOrGroup)) {
    checkStack();
    for (Ref<FlxBasic> member : group->members)
      if (member && member->exists && overlapsAt(atX, atY, member, inScreenSpace, camera)) return true;
    return false;
  }
  Ref<FlxObject> object(dynamic_cast<FlxObject*>(objectOrGroup));
  if (!object) return false;
  Ref<FlxBasePoint> position = FlxPoint::get(atX, atY);
  if (inScreenSpace) {
    // Shifts the map for the test, so that map and object overlap in the world as they do on the screen. Otherwise, the
    // result would be wrong if map and object have different scroll factors.
    Ref<FlxBasePoint> own = getScreenPosition(nullptr, camera), other = object->getScreenPosition(nullptr, camera);
    position->add(own->x - x - other->x + object->x, own->y - y - other->y + object->y);
    own->put();
    other->put();
  }
  bool found = overlapsWithCallback(object, {}, false, position);
  position->put();
  return found;
}

bool FlxTilemap::overlapsPoint(const Ref<FlxBasePoint>& point, bool inScreenSpace, FlxCamera* camera) {
  Ref<FlxBasePoint> place = FlxPoint::weak(point->x, point->y);
  point->putWeak();
  if (inScreenSpace) {
    Ref<FlxCamera> view = camera ? Ref<FlxCamera>(camera) : get_camera();
    Ref<FlxBasePoint> own = getScreenPosition(nullptr, view);
    // Subtracting the scroll turns the point into a screen position, and x - own->x leads from the
    // map's place on the screen to its place in the world.
    place->add(x - own->x - view->scroll->x, y - own->y - view->scroll->y);
    own->put();
  }
  const int index = getTileIndexByCoords(place);
  return index >= 0 && getTileCollisions(_data[index]) != FlxDirectionFlags::NONE;
}

// ---- Colour and drawing

double FlxTilemap::set_alpha(double value) {
  alpha.value = std::clamp(value, 0.0, 1.0);
  updateColors();
  return alpha;
}

int FlxTilemap::set_color(int value) {
  color.value = value;
  updateColors();
  return value;
}

// Needed after each change of color or alpha, since tiles are drawn with colorTransform. 0xff8000
// gives the multipliers 1, 0.502 and 0.
void FlxTilemap::updateColors() {
  colorTransform->redMultiplier = (color >> 16 & 0xff) / 255.0;
  colorTransform->greenMultiplier = (color >> 8 & 0xff) / 255.0;
  colorTransform->blueMultiplier = (color & 0xff) / 255.0;
  colorTransform->alphaMultiplier = alpha;
}

void FlxTilemap::follow(const Ref<FlxCamera>& camera, int border, bool updateWorld) {
  // The border counts in tiles and is cut off on each side: 1 tile of 16 pixels leaves 288 of a
  // width of 320.
  const double across = border * get_scaledTileWidth(), down = border * get_scaledTileHeight();
  (camera ? camera : FlxG::camera)
      ->setScrollBoundsRect(x + across, y + down, width - across * 2, height - down * 2, updateWorld);
}

void FlxTilemapBuffer::update(const Ref<FlxTilemap>& tilemap, const Ref<FlxCamera>& camera) {
  // The map's corner on this camera's screen. drawFrame() adds it to each cell's position, so this
  // must run for a camera before its tiles are drawn.
  Ref<FlxBasePoint> place = tilemap->getScreenPosition(FlxPoint::get(), camera);
  x = place->x - tilemap->offset->x;
  y = place->y - tilemap->offset->y;
  place->put();
  // A start of 40, a length of 320 and a size of 16 give first = 2 (2.5 rounded down) and an end
  // of 23 (22.5 rounded up), so count is 21, including cells that are partly visible. The end
  // can't be below first, so count is 0 outside the view.
  auto visible = [](double start, double length, double size, int limit, int& first, int& count) {
    first = count = 0;
    if (size <= 0) return;
    first = static_cast<int>(std::clamp<double>(std::floor(start / size), 0, limit));
    count = static_cast<int>(std::clamp<double>(std::ceil((start + length) / size), first, limit)) - first;
  };
  visible(camera->viewMarginX - x, camera->viewWidth, tilemap->scaledTileWidth, tilemap->widthInTiles, column, columns);
  visible(camera->viewMarginY - y, camera->viewHeight, tilemap->scaledTileHeight, tilemap->heightInTiles, row, rows);
}

void FlxTilemap::draw() {
  if (alpha == 0 || !frames) return;
  for (Ref<FlxCamera> camera : get_cameras()) {
    if (!camera || !camera->visible || !camera->exists) continue;
    buffer_->update(this, camera);
    for (int row = buffer_->row; row < buffer_->row + buffer_->rows; ++row)
      for (int column = buffer_->column; column < buffer_->column + buffer_->columns; ++column)
        if (Ref<FlxTile> tile = _tileObjects[_data[row * widthInTiles + column]])
          if (tile->visible && tile->frame) drawTile(camera, tile, column, row);
  }
}

void FlxTilemap::drawTile(FlxCamera* camera, FlxTile* tile, int column, int row) {
  // Sets up the shared matrix that drawFrame() continues with, so nothing else may use it in
  // between.
  tile->frame->prepareMatrix(FlxSprite::_matrix);
  drawFrame(camera, tile->frame, column, row);
}

void FlxTilemap::drawFrame(FlxCamera* camera, FlxFrame* frame, int column, int row) {
  Ref<FlxMatrix> matrix = FlxSprite::_matrix;
  // Scaling comes first, or it would also scale the position, which is already in scaled pixels.
  matrix->scale(scale->x, scale->y);
  matrix->translate(buffer_->x + column * get_scaledTileWidth(), buffer_->y + row * get_scaledTileHeight());
  camera->drawPixels(frame, nullptr, matrix, colorTransform, blend, antialiasing, shader);
}

}  // namespace flixel::tile
