/*
 * Fills a rectangle with a scrolled, repeated bitmap and tests points against it. For one axis,
 * visibleRange() works out which stretch of the rectangle shows the bitmap and where in the bitmap
 * that stretch begins. drawComplex() and pixelsOverlapPoint() share it and setTransform(), so both
 * place the pattern alike. Width and height belong to the rectangle, so setting them also updates
 * the frame size and the origin.
 */
#include "flixel/addons/display/FlxTiledSprite.h"

#include <cmath>

#include "flixel/FlxCamera.h"
#include "openfl/display/BitmapData.h"
#include "openfl/display/Shader.h"
#include "openfl/geom/ColorTransform.h"

namespace flixel::addons::display {

void FlxTiledSprite::construct(const Value& graphic, double newWidth, double newHeight, bool newRepeatX,
                               bool newRepeatY) {
  FlxSprite::construct();
  repeatX = newRepeatX;
  repeatY = newRepeatY;
  width = newWidth;
  height = newHeight;
  if (!graphic.isNull()) loadGraphic(graphic);
}

Ref<FlxSprite> FlxTiledSprite::loadGraphic(const Value& source, bool, int, int, bool unique, const String& key) {
  // The animation and frame size arguments are dropped, because the whole bitmap is one tile.
  return FlxSprite::loadGraphic(source, false, 0, 0, unique, key);
}

// frameWidth and frameHeight are the size of the filled rectangle, not of the bitmap.
void FlxTiledSprite::resetFrameSize() {
  frameWidth = static_cast<int>(std::clamp(width.value, 0.0, 1e9));
  frameHeight = static_cast<int>(std::clamp(height.value, 0.0, 1e9));
}

double FlxTiledSprite::set_width(double value) {
  FlxSprite::set_width(value);
  resetFrameSize();
  if (origin) centerOrigin();
  return value;
}
double FlxTiledSprite::set_height(double value) {
  FlxSprite::set_height(value);
  resetFrameSize();
  if (origin) centerOrigin();
  return value;
}

FlxTiledSprite::VisibleRange FlxTiledSprite::visibleRange(double size, double scroll, double tile, bool repeats) {
  // With a scroll of 10 and a tile of 32, "pixel" is 22, so the next copy of the tile begins at
  // position 10. A negative scroll also gives a value within the tile.
  VisibleRange seen{0, size, std::ceil(scroll / tile) * tile - scroll};
  if (!repeats) {
    // The single copy lies from scroll to scroll + tile. A scroll of 10 gives start 10 and pixel
    // 0; a scroll of -10 gives start 0 and pixel 10.
    seen.pixel = -scroll;
    seen.cut(scroll, scroll + tile);
  }
  return seen;
}

void FlxTiledSprite::VisibleRange::cut(double from, double to) {
  if (from > start) {
    pixel += from - start;
    start = from;
  }
  end = std::min(end, to);
}

void FlxTiledSprite::setTransform(FlxMatrix* matrix, FlxCamera* camera) {
  // Flipping maps x to frameWidth - x, so the picture stays in the same rectangle.
  matrix->setTo(flipX ? -1 : 1, 0, 0, flipY ? -1 : 1, flipX ? frameWidth : 0, flipY ? frameHeight : 0);
  appendTransform(matrix, camera);
  doAdditionalMatrixStuff(matrix, camera);
}

void FlxTiledSprite::draw() {
  // visibleRange() divides by the tile's size and drawComplex() reads the graphic without a check,
  // so both conditions must hold first.
  if (graphic && graphic->width > 0 && graphic->height > 0) FlxSprite::draw();
}

void FlxTiledSprite::drawComplex(FlxCamera* camera) {
  Ref<FlxGraphic> tile = graphic.value;
  VisibleRange across = visibleRange(width.value, scrollX, tile->width, repeatX);
  VisibleRange down = visibleRange(height.value, scrollY, tile->height, repeatY);
  if (clipRect) {
    across.cut(clipRect->x, clipRect->x + clipRect->width);
    down.cut(clipRect->y, clipRect->y + clipRect->height);
  }
  if (!(across.start < across.end && down.start < down.end)) return;
  Ref<FlxMatrix> matrix = FlxSprite::_matrix;
  setTransform(matrix, camera);
  // Moves the origin to the corner of the visible part, since drawRepeated() gets the size of that
  // part and not its position.
  matrix->setTo(matrix->a, matrix->b, matrix->c, matrix->d, matrix->pointX(across.start, down.start),
                matrix->pointY(across.start, down.start));
  camera->drawRepeated(tile, *matrix, across.pixel, down.pixel, across.end - across.start, down.end - down.start,
                       colorTransform.get(), blend, antialiasing, shaderEnabled ? shader.value.get() : nullptr);
}

bool FlxTiledSprite::pixelsOverlapPoint(const Ref<FlxBasePoint>& point, int mask, FlxCamera* camera) {
  Ref<FlxCamera> view = camera ? Ref<FlxCamera>(camera) : get_camera();
  const double px = point->x, py = point->y;
  point->putWeak();
  Ref<openfl::display::BitmapData> tile = get_pixels();
  if (!view || !tile || tile->width <= 0 || tile->height <= 0) return false;
  Ref<FlxMatrix> matrix = FlxSprite::_matrix;
  setTransform(matrix, view);
  // Inverting the drawing transform takes the point back into the rectangle's own coordinates,
  // where visibleRange() applies.
  matrix->invert();
  const double atX = px - view->scroll->x, atY = py - view->scroll->y;
  auto pixel = [](double at, double size, double scroll, int length, bool repeats) {
    const VisibleRange in = visibleRange(size, scroll, length, repeats);
    if (at < in.start || at >= in.end) return -1;
    return static_cast<int>(std::fmod(in.pixel + at - in.start, length));
  };
  const int column = pixel(matrix->pointX(atX, atY), width.value, scrollX, tile->width, repeatX);
  const int row = pixel(matrix->pointY(atX, atY), height.value, scrollY, tile->height, repeatY);
  if (column < 0 || row < 0) return false;
  const uint32_t color = static_cast<uint32_t>(tile->getPixel32(column, row));
  // The sprite's alpha counts too: at 0.5 an opaque pixel yields 127, which misses the default
  // mask of 255.
  return static_cast<int>((color >> 24) * alpha) >= mask;
}

}  // namespace flixel::addons::display
