#include "flixel/animation/FlxPrerotatedAnimation.h"

#include <cmath>

#include "flixel/animation/FlxAnimationController.h"

namespace flixel::animation {

void FlxPrerotatedAnimation::construct(FlxAnimationController* parent, double baked) {
  FlxBaseAnimation::construct(parent, "prerotated");
  baked_ = baked;
  rotations = baked > 0 ? std::max(static_cast<int>(std::lround(360 / baked)), 1) : 1;
}

double FlxPrerotatedAnimation::set_angle(double value) {
  const double turns = value / 360;
  curIndex = static_cast<int>(std::lround((turns - std::floor(turns)) * rotations)) % std::max(rotations, 1);
  return angle.value = value;
}

int FlxPrerotatedAnimation::set_curIndex(int value) {
  if (parent_) parent_->frameIndex = value;
  return curIndex.value = value;
}

Ref<FlxBaseAnimation> FlxPrerotatedAnimation::clone(FlxAnimationController* newParent) {
  return make<FlxPrerotatedAnimation>(newParent, baked_);
}

}  // namespace flixel::animation
