#include "flixel/addons/display/FlxZoomCamera.h"

#include <cmath>

#include "flixel/FlxObject.h"

namespace flixel::addons::display {

void FlxZoomCamera::construct(int x, int y, int width, int height, double newZoom) {
  FlxCamera::construct(x, y, width, height, newZoom);
  targetZoom = zoom;
}

void FlxZoomCamera::update(double elapsed) {
  FlxCamera::update(elapsed);
  // Exponential smoothing: covers the same fraction of the remaining difference in each 1/60 s, at any frame rate.
  const double share = 1 - std::pow(1 - 1 / std::max(zoomSpeed, 1.0), elapsed * 60);
  const double way = targetZoom - zoom;
  zoom = std::fabs(way) < 0.001 ? targetZoom : zoom + way * share;
  if (!target || zoom <= 1) return;
  // Scrolls as far as necessary to keep the target out of the margins.
  const double free = 0.5 - std::clamp(zoomMargin, 0.0, 0.5);
  auto pull = [free](double middle, double from, double size) {
    const double reach = size * free, off = middle - from - size / 2;
    return off > reach ? off - reach : off < -reach ? off + reach : 0;
  };
  scroll->add(pull(target->x + target->width / 2, viewX, viewWidth),
              pull(target->y + target->height / 2, viewY, viewHeight));
}

}  // namespace flixel::addons::display
