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

  // Position as seen by FlxG.camera, in whole pixels.
  int x = 0, y = 0;              // position in the world
  int screenX = 0, screenY = 0;  // position in the camera's view

  // getWorldPosition(): position in the world. getScreenPosition(): position in the view of the camera, which is the
  // world position minus the camera's scroll. The default camera is FlxG.camera.
  Ref<math::FlxBasePoint> getWorldPosition(const Ref<FlxCamera>& camera = {},
                                           const Ref<math::FlxBasePoint>& result = {});
  Ref<math::FlxBasePoint> getScreenPosition(const Ref<FlxCamera>& camera = {},
                                            const Ref<math::FlxBasePoint>& result = {});
  Ref<math::FlxBasePoint> getPosition(const Ref<math::FlxBasePoint>& result = {});
  // Whether the pointer is over the object or, for a group, over any of its members (also in nested groups).
  bool overlaps(const Ref<FlxBasic>& objectOrGroup, const Ref<FlxCamera>& camera = {});
  void setGlobalScreenPositionUnsafe(double newX, double newY);

 protected:
  void updatePositions();
  double gameX_ = 0, gameY_ = 0;  // position in game pixels, independent of cameras
};

}  // namespace flixel::input
