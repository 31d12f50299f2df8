// Any single property of a sprite that it is made for, or, without a sprite, just the value.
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
