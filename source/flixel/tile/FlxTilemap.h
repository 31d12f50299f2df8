// Tilemap: a list of tile numbers, row by row, and a sheet with a frame for each number.
//
// Numbers from "drawIndex" on are drawn, numbers from "collideIndex" on are solid. With auto-tiling the data only says
// which tiles are filled, and the frame of each tile follows from its neighbours.
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/path/FlxDiagonalPathfinder.h"
#include "flixel/tile/FlxTile.h"
#include "flixel/tile/FlxTilemapBuffer.h"

namespace flixel::tile {

struct FlxTilemapAutoTiling : Abstract {
  static constexpr int OFF = 0;
  static constexpr int AUTO = 1;  // 16 frames; index: the sum of 1 (neighbour above), 2 (right), 4 (below), 8 (left)
  static constexpr int ALT = 2;   // like AUTO, but index 1, 2, 4 or 8 if only a diagonal neighbour is missing
  static constexpr int FULL = 3;  // 47 frames: a diagonal neighbour counts if both tiles next to it are filled
};

class FlxTilemap : public FlxObject {
 public:
  using Self = FlxTilemap;
  void construct();

  PROPERTY(Ref<FlxFramesCollection>, frames);
  PROPERTY_READER(Ref<FlxGraphic>, graphic);
  int auto_ = FlxTilemapAutoTiling::OFF;
  PROPERTY_READER(int, widthInTiles);
  PROPERTY_READER(int, heightInTiles);
  PROPERTY_READER(int, totalTiles);
  double tileWidth = 0, tileHeight = 0;  // in pixels, before "scale" is applied
  PROPERTY_READER(double, scaledTileWidth);
  PROPERTY_READER(double, scaledTileHeight);
  Ref<FlxBasePoint> scale;
  Ref<FlxBasePoint> offset;  // subtracted from the map's position on the screen
  PROPERTY(double, alpha) = 1;
  PROPERTY(int, color) = 0xffffff;
  Ref<openfl::geom::ColorTransform> colorTransform;
  bool antialiasing = FlxSprite::defaultAntialiasing;
  Null<int> blend;
  Ref<openfl::display::Shader> shader;
  Array<Ref<FlxTile>> _tileObjects;  // indexed by tile number
  Array<int> _data;

  // "mapData" is text (rows of numbers, separated by commas) or the id of an asset with such text. "tileGraphic" is
  // anything that loadGraphic accepts. Tiles are square if tileWidth or tileHeight is 0, and as high as the sheet if
  // both are 0.
  virtual Ref<FlxTilemap> loadMapFromCSV(const String& mapData, const Value& tileGraphic, int tileWidth = 0,
                                         int tileHeight = 0, int autoTile = 0, int startingIndex = 0, int drawIndex = 1,
                                         int collideIndex = 1);
  virtual Ref<FlxTilemap> loadMapFromArray(const Array<int>& mapData, int widthInTiles, int heightInTiles,
                                           const Value& tileGraphic, int tileWidth = 0, int tileHeight = 0,
                                           int autoTile = 0, int startingIndex = 0, int drawIndex = 1,
                                           int collideIndex = 1);
  virtual Ref<FlxTilemap> loadMapFrom2DArray(const Array<Array<int>>& mapData, const Value& tileGraphic,
                                             int tileWidth = 0, int tileHeight = 0, int autoTile = 0,
                                             int startingIndex = 0, int drawIndex = 1, int collideIndex = 1);
  // Each pixel becomes scale * scale tiles: 1 for black and 0 for other colours, or the reverse with "invert". If
  // "colorMap" is given, it contains the colour of each tile number.
  virtual Ref<FlxTilemap> loadMapFromGraphic(const Value& mapGraphic, bool invert, int scale,
                                             const Array<int>& colorMap, const Value& tileGraphic, int tileWidth = 0,
                                             int tileHeight = 0, int autoTile = 0, int startingIndex = 0,
                                             int drawIndex = 1, int collideIndex = 1);
  static String arrayToCSV(const Array<int>& data, int width, bool invert = false);

  int getTile(int x, int y) { return inside(x, y) ? getTileByIndex(y * widthInTiles + x) : -1; }
  int getTileByIndex(int index) { return index >= 0 && index < totalTiles ? _data[index] : -1; }
  // Returns the index in _data of the tile at a world position; -1 outside of the map.
  int getTileIndexByCoords(const Ref<FlxBasePoint>& coord);
  Ref<FlxBasePoint> getTileCoordsByIndex(int index, bool midpoint = true);
  Array<int> getTileInstances(int tile);  // indices of all tiles with this number; null if there are none
  Array<Ref<FlxBasePoint>> getTileCoords(int tile, bool midpoint = true);
  int getTileCollisions(int tile);
  virtual bool setTile(int x, int y, int tile, bool updateGraphics = true);
  virtual bool setTileByIndex(int index, int tile, bool updateGraphics = true);
  // Sets the properties of "range" tile numbers, beginning with "tile".
  virtual void setTileProperties(int tile, int allowCollisions = 0x1111, const Function& callback = {},
                                 Class* callbackFilter = nullptr, int range = 1);
  // Returns the number of each tile or, with "simple", 1 for each solid tile and 0 for each other tile.
  Array<int> getData(bool simple = false);
  // Replaces the tile with newTile, and returns a sprite that looks like the old tile.
  virtual Ref<FlxSprite> tileToSprite(int tileX, int tileY, int newTile = 0, const Function& spriteFactory = {});

  // Returns a path between two positions of the world, around solid tiles; null if there is none.
  Array<Ref<FlxBasePoint>> findPath(const Ref<FlxBasePoint>& start, const Ref<FlxBasePoint>& end,
                                    int simplify = path::FlxPathSimplifier::LINE,
                                    int diagonalPolicy = path::FlxTilemapDiagonalPolicy::WIDE);
  Array<Ref<FlxBasePoint>> findPathCustom(const Ref<path::FlxDiagonalPathfinder>& pathfinder,
                                          const Ref<FlxBasePoint>& start, const Ref<FlxBasePoint>& end,
                                          int simplify = path::FlxPathSimplifier::LINE);
  // Line-of-sight test: returns true if no solid tile is between the points; else sets "result" to the point where the
  // line enters the first solid tile. "resolution" is ignored, because the test is always exact.
  virtual bool ray(const Ref<FlxBasePoint>& start, const Ref<FlxBasePoint>& end, const Ref<FlxBasePoint>& result = {},
                   double resolution = 1);

  // Calls callback(tile, object), or callback(object, tile) with "flip", for each solid tile that the object overlaps.
  // Returns true if one of the calls returns true or, without a callback, if the object overlaps any solid tile.
  // "position" replaces the position of the map.
  virtual bool overlapsWithCallback(const Ref<FlxObject>& object, const Function& callback = {}, bool flip = false,
                                    const Ref<FlxBasePoint>& position = {});
  bool overlaps(FlxBasic* objectOrGroup = nullptr, bool inScreenSpace = false, FlxCamera* camera = nullptr) override;
  bool overlapsAt(double x, double y, FlxBasic* objectOrGroup = nullptr, bool inScreenSpace = false,
                  FlxCamera* camera = nullptr) override;
  bool overlapsPoint(const Ref<FlxBasePoint>& point, bool inScreenSpace = false, FlxCamera* camera = nullptr) override;

  // Limits the scroll of a camera (null: FlxG.camera) to the map without its outer "border" tiles. "updateWorld" sets
  // the bounds of the world, too.
  virtual void follow(const Ref<FlxCamera>& camera = {}, int border = 0, bool updateWorld = true);
  void draw() override;
  void destroy() override;
  virtual Ref<FlxFramesCollection> set_frames(const Ref<FlxFramesCollection>& value);
  int get_widthInTiles() const { return widthInTiles_; }
  int get_heightInTiles() const { return heightInTiles_; }
  int get_totalTiles() const { return widthInTiles_ * heightInTiles_; }
  Ref<FlxGraphic> get_graphic() { return frames ? frames->parent : nullptr; }
  double get_scaledTileWidth() { return tileWidth * scale->x; }
  double get_scaledTileHeight() { return tileHeight * scale->y; }
  double get_width() override { return widthInTiles * get_scaledTileWidth(); }
  double get_height() override { return heightInTiles * get_scaledTileHeight(); }
  virtual double set_alpha(double value);
  virtual int set_color(int value);

 protected:
  bool inside(int column, int row) const {
    return column >= 0 && row >= 0 && column < widthInTiles && row < heightInTiles;
  }
  virtual void drawTile(FlxCamera* camera, FlxTile* tile, int column, int row);
  // FlxSprite::_matrix must contain the frame's transform, relative to the tile's top left corner.
  void drawFrame(FlxCamera* camera, FlxFrame* frame, int column, int row);
  // Range of the tiles that a rectangle overlaps; "right" and "bottom" are included. Empty if "right" is less than
  // "left", or "bottom" less than "top". A rectangle that only touches a tile's edge doesn't overlap the tile.
  struct Span {
    int left, top, right, bottom;
  };
  Span tilesIn(double left, double top, double width, double height);
  // Whether an object collides with a solid tile that it overlaps: the result of the callback, or true without a
  // callback.
  virtual bool meet(FlxTile* tile, FlxObject* object, const Function& callback, bool flip);
  FlxTile* prepareTile(int index, double mapX, double mapY);

 private:
  void updateColors();
  void autoTile(int index);
  bool filled(int column, int row, bool outside) {
    return inside(column, row) ? _data[row * widthInTiles + column] > 0 : outside;
  }
  int widthInTiles_ = 0, heightInTiles_ = 0;
  int startingIndex_ = 0, drawIndex_ = 1, collideIndex_ = 1;
  Ref<FlxTilemapBuffer> buffer_;
};

}  // namespace flixel::tile

namespace flixel {
using tile::FlxTilemap;
}
