#pragma once

#include "flixel/tweens/misc/SpriteTween.h"

namespace flixel::tweens::misc {

class ColorTween : public SpriteTween {
 public:
  int color = 0;
  // The colours' alpha is written to the sprite's "alpha".
  virtual Ref<ColorTween> tween(double duration, int fromColor, int toColor, const Ref<FlxSprite>& sprite = {});

 protected:
  void apply() override;

 private:
  int from_ = 0, to_ = 0;
};

}  // namespace flixel::tweens::misc
