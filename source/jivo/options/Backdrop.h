// Background image of a menu. It doesn't scroll with the camera.
#pragma once

#include "flixel/FlxSprite.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"

namespace jivo::options {

inline Ref<flixel::FlxSprite> backdrop(const String& image) {
  Ref<flixel::FlxSprite> sprite = make<flixel::FlxSprite>();
  backend::utils::CoolUtil::loadAnimatedGraphic(sprite, backend::assets::Paths::image(image));
  sprite->scale->set(1.15, 1.15);
  sprite->updateHitbox();
  sprite->screenCenter();
  sprite->scrollFactor->set();
  sprite->antialiasing = true;
  return sprite;
}

}  // namespace jivo::options
