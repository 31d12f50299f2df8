#include "flixel/addons/display/FlxTiledSprite.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/graphics/frames/FlxImageFrame.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/Point.h"

namespace flixel::addons::display {

using openfl::display::BitmapData;

void FlxTiledSprite::construct(const Value& graphic, double width, double height, bool repeatX, bool repeatY) {
  FlxSprite::construct();
  this->repeatX = repeatX;
  this->repeatY = repeatY;
  this->width = width;
  this->height = height;
  if (!graphic.isNull()) loadGraphic(graphic);
}

void FlxTiledSprite::destroy() {
  tile_ = nullptr;
  FlxSprite::destroy();
}

Ref<FlxSprite> FlxTiledSprite::loadGraphic(const Value& source, bool, int, int, bool unique, const String& key) {
  Ref<graphics::FlxGraphic> loaded = FlxG::bitmap->add(source, unique, key);
  tile_ = loaded && loaded->width > 0 && loaded->height > 0 ? loaded->bitmap.value : nullptr;
  stale_ = true;
  return this;
}

// The whole picture is put together once, when something has changed: one quad to draw, whatever the tile.
void FlxTiledSprite::regenerate() {
  stale_ = false;
  constexpr double limit = 8192;
  int across = static_cast<int>(std::clamp<double>(width, 1, limit)),
      down = static_cast<int>(std::clamp<double>(height, 1, limit));
  auto picture = make<BitmapData>(across, down, true, 0);
  auto first = [](double scroll, int size, bool repeats) {
    int start = static_cast<int>(std::floor(scroll));
    return repeats ? (start % size + size) % size - size : start;
  };
  for (int y = first(scrollY, tile_->height, repeatY); y < down; y += tile_->height) {
    for (int x = first(scrollX, tile_->width, repeatX); x < across; x += tile_->width) {
      picture->copyPixels(tile_, tile_->rect, make<openfl::geom::Point>(x, y));
      if (!repeatX) break;
    }
    if (!repeatY) break;
  }
  double keptWidth = width, keptHeight = height;
  frames = graphics::FlxGraphic::fromBitmapData(picture, false, "tiles", false)->get_imageFrame();
  width.value = keptWidth;
  height.value = keptHeight;
}

void FlxTiledSprite::draw() {
  if (!tile_) return;
  if (stale_) regenerate();
  FlxSprite::draw();
}

double FlxTiledSprite::set_scrollX(double value) {
  stale_ = stale_ || value != scrollX;
  return scrollX.value = value;
}
double FlxTiledSprite::set_scrollY(double value) {
  stale_ = stale_ || value != scrollY;
  return scrollY.value = value;
}
bool FlxTiledSprite::set_repeatX(bool value) {
  stale_ = true;
  return repeatX.value = value;
}
bool FlxTiledSprite::set_repeatY(bool value) {
  stale_ = true;
  return repeatY.value = value;
}
double FlxTiledSprite::set_width(double value) {
  stale_ = stale_ || value != width.value;
  return FlxSprite::set_width(value);
}
double FlxTiledSprite::set_height(double value) {
  stale_ = stale_ || value != height.value;
  return FlxSprite::set_height(value);
}

}  // namespace flixel::addons::display
