// A map of tiles: a list of numbers, row after row, and a sheet with a picture for each number.
//
// Numbers from "drawIndex" on are drawn, numbers from "collideIndex" on are solid. With auto-tiling the map
// tells only where something is, and each tile's picture follows from its neighbours.
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/path/FlxDiagonalPathfinder.h"
#include "flixel/tile/FlxTile.h"
#include "flixel/tile/FlxTilemapBuffer.h"

namespace flixel::tile {

struct FlxTilemapAutoTiling : Abstract {
  static constexpr int OFF = 0;
  static constexpr int AUTO = 1;  // 16 pictures: +1 with a neighbour above, +2 right, +4 below, +8 left
  static constexpr int ALT = 2;   // the same; inner corners show the pictures of pieces in the open
  static constexpr int FULL = 3;  // 47 pictures: diagonal neighbours count where both beside them are there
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
  double tileWidth = 0, tileHeight = 0;  // unscaled
  PROPERTY_READER(double, scaledTileWidth);
  PROPERTY_READER(double, scaledTileHeight);
  Ref<FlxBasePoint> scale;
  Ref<FlxBasePoint> offset;  // subtracted from the place on the screen
  PROPERTY(double, alpha) = 1;
  PROPERTY(int, color) = 0xffffff;
  Ref<openfl::geom::ColorTransform> colorTransform;
  bool antialiasing = FlxSprite::defaultAntialiasing;
  Null<int> blend;
  Ref<openfl::display::Shader> shader;
  Array<Ref<FlxTile>> _tileObjects;  // by number
  Array<int> _data;

  // Text: rows of numbers with commas, or an asset that holds such. Graphics are what loadGraphic takes. A
  // tile's size of 0 is the height of the sheet.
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
  // A pixel for each tile: black is solid, or with "invert" all else. A colour map gives each colour's
  // number.
  virtual Ref<FlxTilemap> loadMapFromGraphic(const Value& mapGraphic, bool invert, int scale,
                                             const Array<int>& colorMap, const Value& tileGraphic, int tileWidth = 0,
                                             int tileHeight = 0, int autoTile = 0, int startingIndex = 0,
                                             int drawIndex = 1, int collideIndex = 1);
  static String arrayToCSV(const Array<int>& data, int width, bool invert = false);

  int getTile(int x, int y) { return inside(x, y) ? getTileByIndex(y * widthInTiles + x) : -1; }
  int getTileByIndex(int index) { return index >= 0 && index < totalTiles ? _data[index] : -1; }
  // The tile at a place of the world, as its index in the data; -1 outside.
  int getTileIndexByCoords(const Ref<FlxBasePoint>& coord);
  Ref<FlxBasePoint> getTileCoordsByIndex(int index, bool midpoint = true);
  Array<int> getTileInstances(int tile);  // null when there is none
  Array<Ref<FlxBasePoint>> getTileCoords(int tile, bool midpoint = true);
  int getTileCollisions(int tile);
  virtual bool setTile(int x, int y, int tile, bool updateGraphics = true);
  virtual bool setTileByIndex(int index, int tile, bool updateGraphics = true);
  // For "range" numbers from this one on.
  virtual void setTileProperties(int tile, int allowCollisions = 0x1111, const Function& callback = {},
                                 Class* callbackFilter = nullptr, int range = 1);
  // "simple" tells solid (1) from free (0).
  Array<int> getData(bool simple = false);
  // Takes the tile out and returns a sprite that looks like it.
  virtual Ref<FlxSprite> tileToSprite(int tileX, int tileY, int newTile = 0, const Function& spriteFactory = {});

  // Between two places of the world, around what is solid; null when there is no way.
  Array<Ref<FlxBasePoint>> findPath(const Ref<FlxBasePoint>& start, const Ref<FlxBasePoint>& end,
                                    int simplify = path::FlxPathSimplifier::LINE,
                                    int diagonalPolicy = path::FlxTilemapDiagonalPolicy::WIDE);
  Array<Ref<FlxBasePoint>> findPathCustom(const Ref<path::FlxDiagonalPathfinder>& pathfinder,
                                          const Ref<FlxBasePoint>& start, const Ref<FlxBasePoint>& end,
                                          int simplify = path::FlxPathSimplifier::LINE);
  // Whether nothing solid lies between; else "result" is where it begins. Always exact: "resolution" is for
  // old callers.
  virtual bool ray(const Ref<FlxBasePoint>& start, const Ref<FlxBasePoint>& end, const Ref<FlxBasePoint>& result = {},
                   double resolution = 1);

  // Calls callback(tile, object), or with "flip" the other way round, for each tile that the object touches;
  // true when one of the calls is. Without a callback the solid ones count. "position": as if the map stood
  // there.
  virtual bool overlapsWithCallback(const Ref<FlxObject>& object, const Function& callback = {}, bool flip = false,
                                    const Ref<FlxBasePoint>& position = {});
  bool overlaps(FlxBasic* objectOrGroup = nullptr, bool inScreenSpace = false, FlxCamera* camera = nullptr) override;
  bool overlapsAt(double x, double y, FlxBasic* objectOrGroup = nullptr, bool inScreenSpace = false,
                  FlxCamera* camera = nullptr) override;
  bool overlapsPoint(const Ref<FlxBasePoint>& point, bool inScreenSpace = false, FlxCamera* camera = nullptr) override;

  // Keeps a camera, and the world's bounds, within the map; "border" in tiles.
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
  // With the matrix of FlxSprite, which leads to the tile's own corner.
  void drawFrame(FlxCamera* camera, FlxFrame* frame, int column, int row);
  // The tiles that a box of the map covers, both ends included; none when right is left of left. What only
  // touches a tile's edge isn't in it.
  struct Span {
    int left, top, right, bottom;
  };
  Span tilesIn(double left, double top, double width, double height);
  // How a solid tile and an object take each other.
  virtual bool meet(FlxTile* tile, FlxObject* object, const Function& callback, bool flip);
  FlxTile* place(int index, double mapX, double mapY);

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
