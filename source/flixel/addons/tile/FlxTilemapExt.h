// Tilemap with slopes, and with single tiles that are flipped, rotated or animated.
#pragma once

#include "flixel/addons/tile/FlxTileSpecial.h"
#include "flixel/tile/FlxTilemap.h"

namespace flixel::addons::tile {

class FlxTilemapExt : public FlxTilemap {
 public:
  using Self = FlxTilemapExt;
  // One element for each tile of the map, row after row; null for an ordinary tile.
  virtual void setSpecialTiles(const Array<Ref<FlxTileSpecial>>& tiles);

  // Numbers of the tiles that are slopes, by the direction that their surface faces: "north" slopes are floors, "south"
  // slopes are ceilings.
  virtual void setSlopes(const Array<int>& northwest = {}, const Array<int>& northeast = {},
                         const Array<int>& southwest = {}, const Array<int>& southeast = {});
  // Slopes that extend over two tiles, side by side (gentle) or one above the other (steep): the numbers of the thicker
  // and the thinner half. Call setSlopes() with these numbers first.
  virtual void setGentle(const Array<int>& thickTiles, const Array<int>& thinTiles);
  virtual void setSteep(const Array<int>& thickTiles, const Array<int>& thinTiles);

  bool overlapsWithCallback(const Ref<FlxObject>& object, const Function& callback = {}, bool flip = false,
                            const Ref<FlxBasePoint>& position = {}) override;
  void update(double elapsed) override;
  void destroy() override;

 protected:
  void drawTile(FlxCamera* camera, flixel::tile::FlxTile* tile, int column, int row) override;
  bool meet(flixel::tile::FlxTile* tile, FlxObject* object, const Function& callback, bool flip) override;

 private:
  // Slope tile. Its surface is start + rise * u tiles below the tile's top (for a ceiling: above its bottom). u is 0 at
  // the open side, where the slope is low, and 1 at the closed side.
  struct Slope {
    int number;
    bool ceiling, openLeft;
    double start = 1, rise = -1;
    // reach(): how far the object extends into the tile from the open side. surface(): y of the surface at that point.
    double reach(const FlxObject& object, const flixel::tile::FlxTile& tile) const;
    double surface(const FlxObject& object, const flixel::tile::FlxTile& tile) const;
  };
  void shape(const Array<int>& tiles, double start, double rise);
  const Slope* slopeOf(int number) const;
  bool moveOntoSlope(FlxObject* object, const Slope& slope, const flixel::tile::FlxTile& tile);
  Array<Ref<FlxTileSpecial>> specials_;
  std::vector<Slope> slopes_;
};

}  // namespace flixel::addons::tile
