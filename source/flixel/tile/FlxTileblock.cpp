/*
 * Builds a sprite whose own bitmap is covered with tiles picked at random. loadTiles() cuts a
 * picture into frames and hands them to loadFrames(), which replaces the bitmap and stamps one
 * frame per cell with a temporary sprite. Without usable tiles, the block stays as it was.
 */
#include "flixel/tile/FlxTileblock.h"

#include "flixel/FlxG.h"
#include "flixel/graphics/frames/FlxTileFrames.h"
#include "flixel/math/FlxRandom.h"

namespace flixel::tile {

void FlxTileblock::construct(int x, int y, int width, int height) {
  FlxSprite::construct(x, y);
  makeGraphic(std::max(width, 1), std::max(height, 1), 0, true);
  active = false;
  immovable = true;
  moves = false;
}

Ref<FlxTileblock> FlxTileblock::loadTiles(const Value& tileGraphic, int tileWidth, int tileHeight, int empties) {
  Ref<FlxGraphic> sheet = FlxG::bitmap->add(tileGraphic);
  if (!sheet) return this;
  if (tileWidth <= 0) tileWidth = sheet->height;
  if (tileHeight <= 0) tileHeight = sheet->height;
  return loadFrames(graphics::frames::FlxTileFrames::fromGraphic(sheet, FlxPoint::weak(tileWidth, tileHeight)),
                    empties);
}

Ref<FlxTileblock> FlxTileblock::loadFrames(const Ref<FlxFramesCollection>& tileFrames, int empties) {
  if (!tileFrames || tileFrames->numFrames == 0) return this;
  auto brush = make<FlxSprite>();
  brush->frames = tileFrames;
  const int wide = std::max(brush->frameWidth, 1), high = std::max(brush->frameHeight, 1);
  // Rounds the size up to whole tiles.
  const int across = (frameWidth + wide - 1) / wide * wide, down = (frameHeight + high - 1) / high * high;
  makeGraphic(across, down, 0, true);
  for (int top = 0; top < down; top += high)
    for (int left = 0; left < across; left += wide) {
      // Both limits are included, and each negative number leaves a gap. With 4 frames and 2
      // empties the range is -2 to 3, so two of six results, a third of the cells, stay blank.
      const int chosen = FlxG::random->int_(-std::max(empties, 0), tileFrames->numFrames - 1);
      if (chosen < 0) continue;
      brush->animation->frameIndex = chosen;
      stamp(brush, left, top);
    }
  return this;
}

}  // namespace flixel::tile
