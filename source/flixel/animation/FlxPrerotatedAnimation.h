// Shows the pre-rotated frame that is nearest to the sprite's angle.
#pragma once

#include "flixel/animation/FlxBaseAnimation.h"

namespace flixel::animation {

class FlxPrerotatedAnimation : public FlxBaseAnimation {
 public:
  using Self = FlxPrerotatedAnimation;
  void construct(FlxAnimationController* parent, double baked = 0);

  int rotations = 1;
  PROPERTY(double, angle) = 0;  // setting it shows the nearest frame
  virtual double set_angle(double value);
  int set_curIndex(int value) override;
  Ref<FlxBaseAnimation> clone(FlxAnimationController* newParent) override;

 private:
  double baked_ = 0;  // degrees between two frames
};

}  // namespace flixel::animation
