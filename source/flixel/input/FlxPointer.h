// A pointing device (mouse or finger): its position on the screen and in the world of a camera.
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

  // As seen by FlxG.camera, in whole pixels.
  int x = 0, y = 0;              // in the world
  int screenX = 0, screenY = 0;  // in the view

  // Position in the camera's world, and in its view (without scroll and zoom). The default camera is FlxG.camera.
  Ref<math::FlxBasePoint> getWorldPosition(const Ref<FlxCamera>& camera = {},
                                           const Ref<math::FlxBasePoint>& result = {});
  Ref<math::FlxBasePoint> getScreenPosition(const Ref<FlxCamera>& camera = {},
                                            const Ref<math::FlxBasePoint>& result = {});
  Ref<math::FlxBasePoint> getPosition(const Ref<math::FlxBasePoint>& result = {});
  // For a group: whether the pointer is over any of its members, also in nested groups.
  bool overlaps(const Ref<FlxBasic>& objectOrGroup, const Ref<FlxCamera>& camera = {});
  void setGlobalScreenPositionUnsafe(double newX, double newY);

 protected:
  void updatePositions();
  double gameX_ = 0, gameY_ = 0;  // in game pixels, independent of cameras
};

}  // namespace flixel::input
