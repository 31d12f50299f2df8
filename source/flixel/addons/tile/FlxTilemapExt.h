// Maps with slopes, and with tiles that are turned or animated where they stand.
#pragma once

#include "flixel/addons/tile/FlxTileSpecial.h"
#include "flixel/tile/FlxTilemap.h"

namespace flixel::addons::tile {

class FlxTilemapExt : public FlxTilemap {
 public:
  using Self = FlxTilemapExt;
  // By place in the map's data; null where a tile is as any other.
  virtual void setSpecialTiles(const Array<Ref<FlxTileSpecial>>& tiles);

  // The numbers that are slopes, by the side they look to: "north" ones are walked on, "south" ones are
  // ceilings.
  virtual void setSlopes(const Array<int>& northwest = {}, const Array<int>& northeast = {},
                         const Array<int>& southwest = {}, const Array<int>& southeast = {});
  // Slopes over two tiles, side by side or one on the other: which of the numbers above are the thicker and
  // the thinner half.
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
  // The way down to the surface is start + rise * u, in tiles, with u from the open side (0) to the closed
  // one.
  struct Slope {
    int number;
    bool ceiling, openLeft;
    double start = 1, rise = -1;
    // How far an object has come from the open side, and where the surface is for it.
    double reach(const FlxObject& object, const flixel::tile::FlxTile& tile) const;
    double surface(const FlxObject& object, const flixel::tile::FlxTile& tile) const;
  };
  void shape(const Array<int>& tiles, double start, double rise);
  const Slope* slopeOf(int number) const;
  bool climb(FlxObject* object, const Slope& slope, const flixel::tile::FlxTile& tile);
  Array<Ref<FlxTileSpecial>> specials_;
  std::vector<Slope> slopes_;
};

}  // namespace flixel::addons::tile
