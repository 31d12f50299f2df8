/*
 * Converts a pointer's position in the window to game, screen and world coordinates, and tests it
 * against objects. setGlobalScreenPositionUnsafe() stores the unrounded game position, from which
 * the getters compute the position for any camera. The rounded fields belong to the default camera
 * and keep their values until updatePositions() runs again.
 */
#include "flixel/input/FlxPointer.h"

#include <cmath>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/FlxObject.h"
#include "flixel/group/FlxTypedGroup.h"
#include "flixel/system/scaleModes/BaseScaleMode.h"

namespace flixel::input {

using math::FlxBasePoint;
using math::FlxPoint;

// Without a "result", the point comes from the pool and the caller should put it back.
static Ref<FlxBasePoint> answer(const Ref<FlxBasePoint>& result, double x, double y) {
  return result ? result->set(x, y) : FlxPoint::get(x, y);
}

Ref<FlxBasePoint> FlxPointer::getScreenPosition(const Ref<FlxCamera>& camera, const Ref<FlxBasePoint>& result) {
  Ref<FlxCamera> view = camera ? camera : FlxG::camera;
  if (!view) return answer(result, gameX_, gameY_);
  // With gameX_ = 300, a camera at x = 100, zoom 2 and no margin, this gives 100.
  return answer(result, (gameX_ - view->x) / view->zoom + view->viewMarginX,
                (gameY_ - view->y) / view->zoom + view->viewMarginY);
}

Ref<FlxBasePoint> FlxPointer::getWorldPosition(const Ref<FlxCamera>& camera, const Ref<FlxBasePoint>& result) {
  Ref<FlxCamera> view = camera ? camera : FlxG::camera;
  Ref<FlxBasePoint> point = getScreenPosition(view, result);
  // Adds the scroll to the same point, so "result" ends up with the world position.
  return view ? point->addPoint(view->scroll) : point;
}

Ref<FlxBasePoint> FlxPointer::getPosition(const Ref<FlxBasePoint>& result) { return answer(result, x, y); }

bool FlxPointer::overlaps(const Ref<FlxBasic>& objectOrGroup, const Ref<FlxCamera>& camera) {
  if (group::FlxTypedGroup* group = group::groupOf(objectOrGroup)) {
    for (const Ref<FlxBasic>& member : group->members)
      if (member && overlaps(member, camera)) return true;
    return false;
  }
  Ref<FlxObject> object = objectOrGroup.as<FlxObject>();
  if (!object) return false;
  Ref<FlxBasePoint> point = getWorldPosition(camera);
  bool over = object->overlapsPoint(point, true, camera);
  point->put();
  return over;
}

void FlxPointer::setGlobalScreenPositionUnsafe(double newX, double newY) {
  Ref<system::scaleModes::BaseScaleMode> scaling = FlxG::scaleMode;
  double scaleX = scaling->scale->x, scaleY = scaling->scale->y;
  gameX_ = scaleX > 0 ? newX / scaleX : newX;  // the scale is 0 while the window has no size
  gameY_ = scaleY > 0 ? newY / scaleY : newY;
  updatePositions();
}

void FlxPointer::updatePositions() {
  Ref<FlxBasePoint> point = getScreenPosition();
  screenX = static_cast<int>(std::floor(point->x));
  screenY = static_cast<int>(std::floor(point->y));
  // Overwrites the point, so the screen position has to be read before.
  getWorldPosition(nullptr, point);
  // Rounds down even below 0: -0.5 becomes -1, where a cast alone would give 0.
  x = static_cast<int>(std::floor(point->x));
  y = static_cast<int>(std::floor(point->y));
  point->put();
}

}  // namespace flixel::input
