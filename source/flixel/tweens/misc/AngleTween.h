/*
 * Declares a tween that moves an angle from one value to another and, if given a sprite, turns it.
 */
#pragma once

#include "flixel/tweens/misc/SpriteTween.h"

namespace flixel::tweens::misc {

class AngleTween : public SpriteTween {
 public:
  double angle = 0;
  virtual Ref<AngleTween> tween(double fromAngle, double toAngle, double duration, const Ref<FlxSprite>& sprite = {});

 protected:
  void apply() override;

 private:
  double from_ = 0, to_ = 0;
};

}  // namespace flixel::tweens::misc
