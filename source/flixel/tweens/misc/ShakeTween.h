// Shakes a sprite's image, not its position: shifts "offset" by a random amount in each frame. "intensity" is the
// maximum, as a fraction of the sprite's size.
#pragma once

#include "flixel/tweens/misc/SpriteTween.h"

namespace flixel::tweens::misc {

class ShakeTween : public SpriteTween {
 public:
  virtual Ref<ShakeTween> tween(const Ref<FlxSprite>& sprite, double intensity, double duration, int axes);
  void destroy() override;

 protected:
  void begin() override;
  void apply() override;

 private:
  double intensity_ = 0, offsetX_ = 0, offsetY_ = 0;
  int axes_ = 0;
  bool shaken_ = false;
};

}  // namespace flixel::tweens::misc
