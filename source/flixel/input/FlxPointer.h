// Something that points at the game: on the screen, and from there into the world of a camera.
#pragma once

#include "flixel/math/FlxPoint.h"

namespace flixel {
class FlxBasic;
class FlxCamera;
}  // namespace flixel

namespace flixel::input {

class FlxPointer : public Object {
 public:
  using Self = FlxPointer;
  void construct() {}

  // On the default camera, in whole pixels.
  int x = 0, y = 0;              // in the world
  int screenX = 0, screenY = 0;  // in the view

  // Place in the camera's world, and in its view: zoom taken out, scroll not added.
  Ref<math::FlxBasePoint> getWorldPosition(const Ref<FlxCamera>& camera = {},
                                           const Ref<math::FlxBasePoint>& result = {});
  Ref<math::FlxBasePoint> getScreenPosition(const Ref<FlxCamera>& camera = {},
                                            const Ref<math::FlxBasePoint>& result = {});
  Ref<math::FlxBasePoint> getPosition(const Ref<math::FlxBasePoint>& result = {});
  // Looks through groups.
  bool overlaps(const Ref<FlxBasic>& objectOrGroup, const Ref<FlxCamera>& camera = {});
  void setGlobalScreenPositionUnsafe(double newX, double newY);

 protected:
  void updatePositions();
  double gameX_ = 0, gameY_ = 0;  // in pixels of the game, cameras not counted
};

}  // namespace flixel::input
