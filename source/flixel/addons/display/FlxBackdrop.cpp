#include "flixel/addons/display/FlxBackdrop.h"

#include <cmath>

#include "flixel/FlxCamera.h"

namespace flixel::addons::display {

void FlxBackdrop::construct(const Value& graphic, int repeatAxes, double spacingX, double spacingY) {
  FlxSprite::construct(0, 0, graphic);
  this->repeatAxes = repeatAxes;
  spacing = FlxPoint::get(spacingX, spacingY);
}

void FlxBackdrop::destroy() {
  spacing = nullptr;
  FlxSprite::destroy();
}

bool FlxBackdrop::isOnScreen(FlxCamera* camera) { return repeatAxes != FlxAxes::NONE || FlxSprite::isOnScreen(camera); }

namespace {
// The copies of an axis that touch the view: the first one's shift from the place of the sprite, and how many.
struct Copies {
  double first;
  int count;
};
Copies copiesOf(bool repeated, double start, double length, double step, double viewStart, double viewLength) {
  if (!repeated || step <= 0) return {0, 1};
  // A picture of a few pixels in a large view; more copies than that can't be told apart.
  constexpr double limit = 10000;
  double before = std::ceil((viewStart - start - length) / step);
  double after = std::floor((viewStart + viewLength - start) / step);
  return {before * step, static_cast<int>(std::clamp(after - before + 1, 0.0, limit))};
}
}  // namespace

void FlxBackdrop::drawComplex(FlxCamera* camera) {
  Ref<FlxRect> bounds = getScreenBounds(nullptr, camera);
  const double stepX = (frameWidth + spacing->x) * std::fabs(scale->x);
  const double stepY = (frameHeight + spacing->y) * std::fabs(scale->y);
  // Far out the copies keep exact places, because only the shift to the view is added.
  const Copies across = copiesOf(repeatAxes & FlxAxes::X, bounds->x, bounds->width, stepX, camera->viewMarginX,
                                 camera->viewWidth);
  const Copies down = copiesOf(repeatAxes & FlxAxes::Y, bounds->y, bounds->height, stepY, camera->viewMarginY,
                               camera->viewHeight);
  bounds->put();
  const double startX = x, startY = y;
  for (int row = 0; row < down.count; ++row)
    for (int column = 0; column < across.count; ++column) {
      x.value = startX + across.first + column * stepX;
      y.value = startY + down.first + row * stepY;
      FlxSprite::drawComplex(camera);
    }
  x.value = startX;
  y.value = startY;
}

}  // namespace flixel::addons::display
