// Sets the velocity or the acceleration of sprites towards a target.
#pragma once

#include <algorithm>
#include <cmath>

#include "runtime/runtime.h"

namespace flixel {
class FlxSprite;
}

namespace flixel::math {

class FlxBasePoint;

class FlxVelocity : public Object {
 public:
  // "speed" is in pixels per second. If "maxTime" is above 0 (in milliseconds), the speed is chosen so that the sprite
  // arrives in that time.
  static void moveTowardsObject(const Ref<FlxSprite>& source, const Ref<FlxSprite>& dest, double speed = 60,
                                int maxTime = 0);
  static void moveTowardsPoint(const Ref<FlxSprite>& source, const Ref<FlxBasePoint>& target, double speed = 60,
                               int maxTime = 0);
  static void moveTowardsMouse(const Ref<FlxSprite>& source, double speed = 60, int maxTime = 0);
  // Accelerate the sprite towards the target, up to "maxSpeed".
  static void accelerateTowardsObject(const Ref<FlxSprite>& source, const Ref<FlxSprite>& dest, double acceleration,
                                      double maxSpeed);
  static void accelerateTowardsPoint(const Ref<FlxSprite>& source, const Ref<FlxBasePoint>& target, double acceleration,
                                     double maxSpeed);
  static void accelerateTowardsMouse(const Ref<FlxSprite>& source, double acceleration, double maxSpeed);
  static void accelerateFromAngle(const Ref<FlxSprite>& source, double radians, double acceleration, double maxSpeed,
                                  bool resetVelocity = true);
  static Ref<FlxBasePoint> velocityFromAngle(double degrees, double speed);
  // The velocity after "elapsed" seconds. Drag slows an object down only while it has no acceleration.
  static double computeVelocity(double velocity, double acceleration, double drag, double max, double elapsed) {
    if (acceleration != 0) {
      velocity += acceleration * elapsed;
    } else if (drag != 0) {
      double slowed = std::fabs(velocity) - drag * elapsed;
      velocity = slowed > 0 ? std::copysign(slowed, velocity) : 0;
    }
    return max != 0 ? std::clamp(velocity, -std::fabs(max), std::fabs(max)) : velocity;
  }
};

}  // namespace flixel::math
