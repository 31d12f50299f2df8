/*
 * Draws a frame as nine pieces cut along sliceRect, so that it can be resized without distorting
 * its corners. The edges stretch along one axis and the middle along both. Width and height are
 * the target size, from which each draw computes the pieces anew.
 */
#include "flixel/addons/display/FlxSliceSprite.h"

#include "flixel/FlxCamera.h"
#include "openfl/geom/ColorTransform.h"

namespace flixel::addons::display {

void FlxSliceSprite::construct(const Value& graphic, const Ref<FlxRect>& newSliceRect, double newWidth,
                               double newHeight) {
  FlxSprite::construct(0, 0, graphic);
  sliceRect = newSliceRect;
  // Set after the base constructor, which takes the size from the graphic.
  width = newWidth;
  height = newHeight;
}

bool FlxSliceSprite::isOnScreen(FlxCamera* camera) {
  Ref<FlxCamera> view = camera ? Ref<FlxCamera>(camera) : get_camera();
  Ref<FlxBasePoint> place = getScreenPosition(nullptr, view);
  // Uses the target size, since the frame's own size says nothing about the area covered.
  Ref<FlxRect> box = FlxRect::get(place->x, place->y, width, height);
  place->put();
  bool seen = view->containsRect(box);
  box->put();
  return seen;
}

void FlxSliceSprite::drawComplex(FlxCamera* camera) {
  Ref<FlxFrame> whole = frame;
  if (!whole || !sliceRect) return FlxSprite::drawComplex(camera);
  Ref<FlxBasePoint> place = getScreenPosition(nullptr, camera);
  double placeX = place->x - offset->x, placeY = place->y - offset->y;
  place->put();
  const double fromX[] = {0, sliceRect->x, sliceRect->get_right(), static_cast<double>(frameWidth)};
  const double fromY[] = {0, sliceRect->y, sliceRect->get_bottom(), static_cast<double>(frameHeight)};
  // If the corners don't fit, they are shrunk in proportion.
  auto ends = [](const double(&from)[4], double size, double(&to)[4]) {
    double before = from[1], after = from[3] - from[2];
    // With corners of 20 and 20, a size of 100 gives the cuts 0, 20, 80, 100. A size of 30 gives a
    // share of 0.75 and the cuts 0, 15, 15, 30, so the middle vanishes.
    double share = before + after > size && before + after > 0 ? size / (before + after) : 1;
    to[0] = 0;
    to[1] = before * share;
    to[2] = size - after * share;
    to[3] = size;
  };
  double toX[4], toY[4];
  ends(fromX, width, toX);
  ends(fromY, height, toY);
  Ref<FlxRect> part = FlxRect::get();
  Ref<FlxFrame> cut;
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      double wide = fromX[column + 1] - fromX[column], high = fromY[row + 1] - fromY[row];
      double wideTo = toX[column + 1] - toX[column], highTo = toY[row + 1] - toY[row];
      // Skips empty pieces, which also avoids a division by zero below.
      if (wide <= 0 || high <= 0 || wideTo <= 0 || highTo <= 0) continue;
      cut = whole->clipTo(part->set(fromX[column], fromY[row], wide, high), cut);
      cut->prepareMatrix(_matrix);
      // Moves the piece's corner to the origin first; otherwise the scaling would also shift the
      // piece.
      _matrix->translate(-fromX[column], -fromY[row]);
      _matrix->scale(wideTo / wide, highTo / high);
      _matrix->translate(placeX + toX[column], placeY + toY[row]);
      camera->drawPixels(cut, nullptr, _matrix, colorTransform.get(), blend, antialiasing, shader.value);
    }
  part->put();
}

}  // namespace flixel::addons::display
