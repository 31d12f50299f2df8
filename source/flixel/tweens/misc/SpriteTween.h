// Base class of tweens for one property of a sprite. Without a sprite, only the tween's own value changes.
#pragma once

#include "flixel/tweens/FlxTween.h"

namespace flixel::tweens::misc {

class SpriteTween : public FlxTween {
 public:
  Ref<FlxSprite> sprite;
  bool isTweenOf(const Value& object, const String& field = nullptr) override;
  HIDDEN Value target() const override;
  void destroy() override;
};

}  // namespace flixel::tweens::misc
