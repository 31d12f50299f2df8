#include "flixel/addons/tile/FlxTilemapExt.h"

#include <cmath>

#include "flixel/math/FlxMatrix.h"

namespace flixel::addons::tile {

using flixel::tile::FlxTile;
using util::FlxDirectionFlags;

void FlxTilemapExt::destroy() {
  specials_ = nullptr;
  slopes_.clear();
  FlxTilemap::destroy();
}

void FlxTilemapExt::setSpecialTiles(const Array<Ref<FlxTileSpecial>>& tiles) { specials_ = tiles; }

void FlxTilemapExt::update(double elapsed) {
  FlxTilemap::update(elapsed);
  if (!specials_) return;
  for (Ref<FlxTileSpecial> special : specials_)
    if (special) special->update(elapsed);
}

void FlxTilemapExt::drawTile(FlxCamera* camera, FlxTile* tile, int column, int row) {
  Ref<FlxTileSpecial> special = specials_ ? specials_[row * widthInTiles + column] : nullptr;
  if (!special) return FlxTilemap::drawTile(camera, tile, column, row);
  Ref<FlxTile> shown = _tileObjects[special->tileID];
  if (!shown || !shown->frame) return;
  shown->frame->prepareMatrix(FlxSprite::_matrix);
  special->getMatrix(tileWidth, tileHeight, FlxSprite::_matrix);
  drawFrame(camera, shown->frame, column, row);
}

void FlxTilemapExt::setSlopes(const Array<int>& northwest, const Array<int>& northeast, const Array<int>& southwest,
                              const Array<int>& southeast) {
  slopes_.clear();
  auto add = [this](const Array<int>& tiles, bool ceiling, bool openLeft) {
    if (!tiles) return;
    for (int tile : tiles) slopes_.push_back({tile, ceiling, openLeft});
  };
  add(northwest, false, true);
  add(northeast, false, false);
  add(southwest, true, true);
  add(southeast, true, false);
}

void FlxTilemapExt::shape(const Array<int>& tiles, double start, double rise) {
  if (!tiles) return;
  for (Slope& slope : slopes_)
    if (tiles.contains(slope.number)) {
      slope.start = start;
      slope.rise = rise;
    }
}

void FlxTilemapExt::setGentle(const Array<int>& thickTiles, const Array<int>& thinTiles) {
  shape(thickTiles, 0.5, -0.5);
  shape(thinTiles, 1, -0.5);
}

void FlxTilemapExt::setSteep(const Array<int>& thickTiles, const Array<int>& thinTiles) {
  shape(thickTiles, 1, -2);
  shape(thinTiles, 2, -2);
}

const FlxTilemapExt::Slope* FlxTilemapExt::slopeOf(int number) const {
  for (const Slope& slope : slopes_)
    if (slope.number == number) return &slope;
  return nullptr;
}

double FlxTilemapExt::Slope::reach(const FlxObject& object, const FlxTile& tile) const {
  return openLeft ? object.x + object.width - tile.x : tile.x + tile.width - object.x;
}

double FlxTilemapExt::Slope::surface(const FlxObject& object, const FlxTile& tile) const {
  const double down = std::clamp(start + rise * std::clamp(reach(object, tile) / tile.width, 0.0, 1.0), 0.0, 1.0);
  return tile.y + tile.height * (ceiling ? 1 - down : down);
}

// Moves the object onto the slope's surface (for a ceiling: below it). An object that walks downhill is kept on the
// surface. Returns false if the object isn't at the surface, for example if it comes from the closed side, where the
// tile is an ordinary wall.
bool FlxTilemapExt::moveOntoSlope(FlxObject* object, const Slope& slope, const FlxTile& tile) {
  const double surface = slope.surface(*object, tile);
  const double inside = slope.ceiling ? surface - object->y : object->y + object->height - surface;
  const double moved = std::abs(object->x - object->last->x) * std::abs(slope.rise) * tile.height / tile.width;
  const double most = moved + std::abs(object->y - object->last->y) + SEPARATE_BIAS;
  const bool walking = !slope.ceiling && object->velocity->y >= 0 && (object->wasTouching & FlxDirectionFlags::FLOOR);
  if (inside > most || inside < (walking ? -moved - 1 : 0)) return false;
  // A walking object that has just left the slope at its low end is still moved down to the ground; beyond the high
  // end, the slope has no effect.
  const double come = slope.reach(*object, tile);
  if (come <= 0 ? !walking : come >= tile.width + object->width) return false;
  object->y = slope.ceiling ? surface : surface - object->height;
  // Changes the previous position, too: otherwise the object would seem to come from below, and the side of the next
  // tile would stop it.
  object->last->y = object->y;
  if (slope.ceiling ? object->velocity->y < 0 : object->velocity->y > 0) object->velocity->y = 0;
  object->touching |= slope.ceiling ? FlxDirectionFlags::CEILING : FlxDirectionFlags::FLOOR;
  return true;
}

// Handles the slopes first, because an object that was lifted onto a slope no longer collides with the wall next to the
// slope.
bool FlxTilemapExt::overlapsWithCallback(const Ref<FlxObject>& object, const Function& callback, bool flip,
                                         const Ref<FlxBasePoint>& position) {
  bool climbed = false;
  if (callback && !slopes_.empty() && !object->immovable) {
    const double mapX = position ? position->x.value : x.value, mapY = position ? position->y.value : y.value;
    const double moved = std::abs(object->x - object->last->x);
    const Span in =
        tilesIn(object->x - mapX - moved, object->y - mapY, object->width + 2 * moved, object->height + 2 * moved + 1);
    for (int row = in.top; row <= in.bottom; ++row)
      for (int column = in.left; column <= in.right; ++column) {
        const int index = row * widthInTiles + column;
        const Slope* slope = slopeOf(_data[index]);
        if (slope && moveOntoSlope(object, *slope, *prepareTile(index, mapX, mapY))) climbed = true;
      }
  }
  return FlxTilemap::overlapsWithCallback(object, callback, flip, position) || climbed;
}

bool FlxTilemapExt::meet(FlxTile* tile, FlxObject* object, const Function& callback, bool flip) {
  const Slope* slope = slopeOf(tile->index);
  if (!slope) return FlxTilemap::meet(tile, object, callback, flip);
  const double surface = slope->surface(*object, *tile);
  const bool inside = slope->ceiling ? object->y < surface - 1e-6 : object->y + object->height > surface + 1e-6;
  return inside && FlxTilemap::meet(tile, object, callback, flip);
}

}  // namespace flixel::addons::tile
