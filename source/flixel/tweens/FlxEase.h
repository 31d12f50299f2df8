// Easing functions: they turn the elapsed fraction of a tween's duration into its progress. Scripts find them by name.
#pragma once

#include "runtime/runtime.h"

namespace flixel::tweens {

// Declares the easing curves as static functions that take and return a double, so that one can be
// passed wherever a tween expects an ease function. Except for linear, they come in groups of
// three: In, Out and InOut. Input is meant to run from 0 to 1, but results of the back and elastic
// curves leave that range on the way.
class FlxEase : public Object {
 public:
  static double linear(double t);
  static double quadIn(double t), quadOut(double t), quadInOut(double t);
  static double cubeIn(double t), cubeOut(double t), cubeInOut(double t);
  static double quartIn(double t), quartOut(double t), quartInOut(double t);
  static double quintIn(double t), quintOut(double t), quintInOut(double t);
  static double smoothStepIn(double t), smoothStepOut(double t), smoothStepInOut(double t);
  static double smootherStepIn(double t), smootherStepOut(double t), smootherStepInOut(double t);
  static double sineIn(double t), sineOut(double t), sineInOut(double t);
  static double bounceIn(double t), bounceOut(double t), bounceInOut(double t);
  static double circIn(double t), circOut(double t), circInOut(double t);
  static double expoIn(double t), expoOut(double t), expoInOut(double t);
  static double backIn(double t), backOut(double t), backInOut(double t);
  static double elasticIn(double t), elasticOut(double t), elasticInOut(double t);
};

}  // namespace flixel::tweens
