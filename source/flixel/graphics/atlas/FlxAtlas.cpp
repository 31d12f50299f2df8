/*
 * Packs images into one growing bitmap, row by row, and hands out frames for them. addNode finds
 * or opens a row, enlarges the bitmap if needed, copies the pixels and stores a node with the
 * image's area. Images are never moved afterwards, so a node's rectangle stays correct while the
 * atlas grows. The rows and the nodes describe the same bitmap and have to be cleared together.
 */
#include "flixel/graphics/atlas/FlxAtlas.h"

#include "flixel/FlxG.h"
#include "flixel/graphics/frames/FlxAtlasFrames.h"
#include "flixel/graphics/frames/FlxImageFrame.h"
#include "flixel/graphics/frames/FlxTileFrames.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/Point.h"

namespace flixel::graphics::atlas {

using math::FlxBasePoint;
using math::FlxPoint;
using math::FlxRect;
using openfl::display::BitmapData;

Ref<frames::FlxImageFrame> FlxNode::getImageFrame() {
  return frames::FlxImageFrame::fromGraphic(atlas->graphic, rect->clone());
}

Ref<frames::FlxTileFrames> FlxNode::getTileFrames(const Ref<FlxBasePoint>& tileSize) {
  auto made = make<frames::FlxTileFrames>(atlas->graphic, frames::FlxFrameCollectionType::USER(key));
  // At least 1, because the sizes are divisors below. The divisions drop incomplete tiles: an area
  // 100 wide with tiles of 32 gives 3 columns and leaves 4 pixels unused.
  const int wide = std::max<int>(tileSize->x, 1), high = std::max<int>(tileSize->y, 1);
  made->tileSize = make<FlxBasePoint>(wide, high);
  made->numCols = static_cast<int>(rect->width) / wide;
  made->numRows = static_cast<int>(rect->height) / high;
  for (int row = 0; row < made->numRows; ++row)
    for (int column = 0; column < made->numCols; ++column)
      made->addSpriteSheetFrame(FlxRect::weak(rect->x + column * wide, rect->y + row * high, wide, high));
  return made;
}

void FlxAtlas::construct(const String& newName, bool power, int newBorder, bool, int minSize, int maxSize) {
  name = newName;
  powerOfTwo = power;
  border = std::clamp(newBorder, 0, 64);
  minSize_ = std::clamp(minSize > 0 ? minSize : defaultMinSize, 1, 8192);
  // The lower bound is minSize_, so this line has to follow the one that sets it.
  maxSize_ = std::clamp(maxSize > 0 ? maxSize : defaultMaxSize, minSize_, 8192);
  graphic = FlxGraphic::fromBitmapData(make<BitmapData>(minSize_, minSize_, true, 0), true, name);
  graphic->persist = true;  // keeps the graphic in the cache until the atlas is destroyed
}

// Enlarges the bitmap only on the right and at the bottom, so that existing frames stay valid.
void FlxAtlas::grow(int width, int height) {
  auto larger = make<BitmapData>(width, height, true, 0);
  larger->copyPixels(graphic->bitmap.value, graphic->bitmap->rect, make<openfl::geom::Point>());
  // The assignment runs set_bitmap, which updates the graphic's width and height for the next
  // addNode.
  graphic->bitmap = larger;
}

Ref<FlxNode> FlxAtlas::addNode(const Value& source, const String& newKey) {
  Ref<FlxGraphic> picture = FlxG::bitmap->add(source);
  if (!picture || !picture->bitmap) return nullptr;
  const String key = newKey ? newKey : picture->key;
  if (Ref<FlxNode> known = getNode(key)) return known;
  // Example with a border of 1: a 30 x 40 image opens a row of height 41 at the top, and the next
  // image starts at x = 31. A 20 x 25 image needs 26, and 41 is at most 52, so it joins that row.
  // A 10 x 10 image needs 11, and 41 is more than 22, so it opens a row at y = 41.
  const int wide = picture->width, high = picture->height, roomX = wide + border, roomY = high + border;
  if (wide > maxSize_ || high > maxSize_) return nullptr;

  // Chooses the row with the smallest sufficient height, but not a row that is more than twice as high as needed.
  Row* best = nullptr;
  for (Row& row : rows_)
    if (row.height >= roomY && row.height <= 2 * roomY && row.used + wide <= maxSize_ &&
        (!best || row.height < best->height))
      best = &row;
  if (!best) {
    const int top = rows_.empty() ? 0 : rows_.back().top + rows_.back().height;
    // Tests the bare height, because the last row needs no border below it.
    if (top + high > maxSize_) return nullptr;
    rows_.push_back({top, roomY, 0});
    best = &rows_.back();
  }
  int width = graphic->width, height = graphic->height;
  // Doubles the size until it suffices: 128 becomes 512 if 300 is needed. The result is capped at
  // maxSize_, which the checks above have shown to be enough.
  auto fit = [this](int size, int needed) {
    while (size < needed) size = powerOfTwo || size * 2 <= maxSize_ ? size * 2 : maxSize_;
    return std::min(size, std::max(maxSize_, needed));
  };
  const int neededX = best->used + wide, neededY = best->top + high;
  // Has to happen before the copy, which would otherwise reach beyond the bitmap.
  if (neededX > width || neededY > height) grow(fit(width, neededX), fit(height, neededY));

  graphic->bitmap->copyPixels(picture->bitmap.value, picture->bitmap->rect,
                              make<openfl::geom::Point>(best->used, best->top));
  auto node = make<FlxNode>(make<FlxRect>(best->used, best->top, wide, high), Ref<FlxAtlas>(this), key);
  best->used += roomX;
  nodes.set(key, node);
  return node;
}

Ref<frames::FlxAtlasFrames> FlxAtlas::getAtlasFrames() {
  // Later calls extend the collection of the first one with the keys it lacks, so frames handed
  // out earlier stay in use.
  Ref<frames::FlxAtlasFrames> all = frames::FlxAtlasFrames::findFrame(graphic);
  if (!all) all = make<frames::FlxAtlasFrames>(graphic);
  for (auto [key, node] : nodes)
    if (!all->exists(key))
      all->addAtlasFrame(node->rect->clone(), FlxPoint::weak(node->rect->width, node->rect->height), nullptr, key);
  return all;
}

void FlxAtlas::clear() {
  nodes.clear();
  rows_.clear();
  if (graphic && graphic->bitmap) graphic->bitmap->fillRect(graphic->bitmap->rect, 0);
}

void FlxAtlas::destroy() {
  // Nodes hold references to the atlas and the atlas to its nodes; emptying the map breaks that
  // cycle.
  nodes.clear();
  rows_.clear();
  if (graphic) FlxG::bitmap->remove(graphic);
  graphic = nullptr;
}

}  // namespace flixel::graphics::atlas
