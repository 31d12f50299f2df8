// A finished press of a finger or a mouse button: where and when it started and ended.
#pragma once

#include "flixel/math/FlxPoint.h"

namespace flixel::input {

class FlxSwipe : public Object {
 public:
  using Self = FlxSwipe;
  void construct(int ID = 0, const Ref<math::FlxBasePoint>& startPosition = {},
                 const Ref<math::FlxBasePoint>& endPosition = {}, int startTimeInTicks = 0);

  int ID = 0;  // of the finger; below 0 for mouse buttons
  Ref<math::FlxBasePoint> startPosition, endPosition;
  int startTimeInTicks = 0;
  PROPERTY_READER(double, distance);
  PROPERTY_READER(double, angle);     // degrees; 0 is to the right, 90 down
  PROPERTY_READER(double, duration);  // seconds

  double get_distance() { return startPosition->distanceTo(endPosition); }
  double get_angle() { return startPosition->degreesTo(endPosition); }
  double get_duration() { return (endTime_ - startTimeInTicks) / 1000.0; }

 private:
  int endTime_ = 0;
};

}  // namespace flixel::input
