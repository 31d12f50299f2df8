/*
 * Draws a two-coloured grid into a bitmap, which create() wraps in a new sprite and overlay()
 * blends onto an existing one. Both replace a width or height of 0 or less, with the game's size
 * or the bitmap's, before they call createGrid().
 */
#include "flixel/addons/display/FlxGridOverlay.h"

#include "flixel/FlxG.h"
#include "flixel/FlxSprite.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/Point.h"
#include "openfl/geom/Rectangle.h"

namespace flixel::addons::display {

using openfl::display::BitmapData;

Ref<BitmapData> FlxGridOverlay::createGrid(int cellWidth, int cellHeight, int width, int height, bool alternate,
                                           int color1, int color2) {
  auto grid = make<BitmapData>(width, height, true, color1);
  // A cell size of 0 would keep the loops from advancing.
  const int wide = std::max(cellWidth, 1), high = std::max(cellHeight, 1);
  // The bitmap already has color1, so only every second cell is filled. With cells 10 wide, even
  // rows fill x = 10, 30, 50; with "alternate", odd rows fill 0, 20, 40.
  for (int y = 0, row = 0; y < grid->height; y += high, ++row)
    for (int64_t x = alternate && row % 2 ? 0 : wide; x < grid->width; x += int64_t{2} * wide)
      grid->fillRect(make<openfl::geom::Rectangle>(static_cast<double>(x), y, wide, high), color2);
  return grid;
}

Ref<FlxSprite> FlxGridOverlay::create(int cellWidth, int cellHeight, int width, int height, bool alternate, int color1,
                                      int color2) {
  return make<FlxSprite>(0, 0,
                         Value(createGrid(cellWidth, cellHeight, width > 0 ? width : FlxG::width,
                                          height > 0 ? height : FlxG::height, alternate, color1, color2)));
}

Ref<FlxSprite> FlxGridOverlay::overlay(const Ref<FlxSprite>& sprite, int cellWidth, int cellHeight, int width,
                                       int height, bool alternate, int color1, int color2) {
  Ref<BitmapData> picture = sprite->pixels;
  if (!picture) return sprite;
  // The last argument blends the grid by its alpha, so the picture shows through translucent
  // colours.
  picture->copyPixels(createGrid(cellWidth, cellHeight, width > 0 ? width : picture->width.get(),
                                 height > 0 ? height : picture->height.get(), alternate, color1, color2),
                      nullptr, make<openfl::geom::Point>(), nullptr, nullptr, true);
  return sprite;
}

}  // namespace flixel::addons::display
