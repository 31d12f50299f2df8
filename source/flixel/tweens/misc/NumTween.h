/*
 * Declares a tween of a plain number, which it keeps in value and passes to an optional function
 * at each step.
 */
#pragma once

#include "flixel/tweens/FlxTween.h"

namespace flixel::tweens::misc {

class NumTween : public FlxTween {
 public:
  double value = 0;
  virtual Ref<NumTween> tween(double fromValue, double toValue, double duration, const Function& tweenFunction = {});
  void destroy() override;

 protected:
  void apply() override;

 private:
  double from_ = 0, to_ = 0;
  Function function_;
};

}  // namespace flixel::tweens::misc
