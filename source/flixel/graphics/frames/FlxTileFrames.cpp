/*
 * Cuts a graphic into a grid of cells, or returns a grid with the same cell size that the graphic
 * already holds. The cell size is settled first, because the search compares it; then the rows and
 * columns are counted, limited and filled through addSpriteSheetFrame.
 */
#include "flixel/graphics/frames/FlxTileFrames.h"

#include "flixel/FlxG.h"

namespace flixel::graphics::frames {

Ref<FlxTileFrames> FlxTileFrames::fromGraphic(const Ref<FlxGraphic>& graphic, const Ref<FlxBasePoint>& tileSize) {
  if (!graphic || graphic->isDestroyed) return nullptr;
  int width = graphic->width, height = graphic->height;
  // A width or height that is missing or too large is replaced by that of the graphic.
  int cellWidth = tileSize && tileSize->x >= 1 ? std::min<int>(tileSize->x, width) : width;
  int cellHeight = tileSize && tileSize->y >= 1 ? std::min<int>(tileSize->y, height) : height;
  if (tileSize) tileSize->putWeak();
  Ref<FlxFrameCollectionType> type = FlxFrameCollectionType::TILES();
  for (Ref<FlxFramesCollection> known : graphic->getFramesCollections(type))
    if (Ref<FlxTileFrames> tiles = known.as<FlxTileFrames>())
      if (tiles->tileSize->x == cellWidth && tiles->tileSize->y == cellHeight) return tiles;

  Ref<FlxTileFrames> made = make<FlxTileFrames>(graphic, type);
  made->tileSize = make<FlxBasePoint>(cellWidth, cellHeight);
  // Integer division drops partial cells: a width of 100 with cells of 32 gives 3 columns, and the
  // last 4 pixels belong to no frame.
  made->numCols = cellWidth > 0 ? width / cellWidth : 0;
  made->numRows = cellHeight > 0 ? height / cellHeight : 0;
  constexpr int kMost = 1 << 16;
  // Dividing avoids the overflow that rows * columns could cause. With 512 columns, at most 65536
  // / 512 = 128 rows remain.
  if (made->numCols > 0 && made->numRows > kMost / made->numCols) {
    FlxG::log->error("Too many cells in \""_s + graphic->key + "\""_s);
    made->numRows = std::max(kMost / made->numCols, 1);
  }
  for (int row = 0; row < made->numRows; ++row)
    for (int column = 0; column < made->numCols; ++column)
      made->addSpriteSheetFrame(FlxRect::weak(column * cellWidth, row * cellHeight, cellWidth, cellHeight));
  return made;
}

}  // namespace flixel::graphics::frames
