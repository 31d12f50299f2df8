// Angles between objects. An angle of 0 points to the right, and angles grow clockwise on the screen.
#pragma once

#include "runtime/runtime.h"

namespace flixel {
class FlxObject;
class FlxSprite;
}  // namespace flixel

namespace flixel::math {

class FlxBasePoint;

class FlxAngle : public Object {
 public:
  static constexpr double TO_RAD = 0.017453292519943295;
  static constexpr double TO_DEG = 57.29577951308232;

  static double asRadians(double degrees) { return degrees * TO_RAD; }
  static double asDegrees(double radians) { return radians * TO_DEG; }
  static double wrapAngle(double degrees);  // -180 to 180
  static double angleFromOrigin(double x, double y, bool asDegrees = false);
  // Direction from the object's centre to the other object's centre, the point or the mouse; in radians unless
  // "asDegrees" is true.
  static double angleBetween(const Ref<FlxSprite>& a, const Ref<FlxSprite>& b, bool asDegrees = false);
  static double angleBetweenPoint(const Ref<FlxSprite>& sprite, const Ref<FlxBasePoint>& target,
                                  bool asDegrees = false);
  static double angleBetweenMouse(const Ref<FlxObject>& object, bool asDegrees = false);
  static Ref<FlxBasePoint> getCartesianCoords(double radius, double degrees, const Ref<FlxBasePoint>& point = {});
  static Ref<FlxBasePoint> getPolarCoords(double x, double y, const Ref<FlxBasePoint>& point = {});
};

}  // namespace flixel::math
