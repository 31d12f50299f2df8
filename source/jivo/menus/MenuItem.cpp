#include "jivo/menus/MenuItem.h"

#include <cmath>

#include "flixel/util/FlxAxes.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"

namespace jivo::menus {

using backend::utils::CoolUtil;

void MenuItem::construct(double x, double y, const String& image) {
  FlxSprite::construct(x, y);
  CoolUtil::loadAnimatedGraphic(this, backend::assets::Paths::image(image, nullptr, true));
  screenCenter(flixel::util::FlxAxes::X);
  antialiasing = true;
}

void MenuItem::update(double elapsed) {
  FlxSprite::update(elapsed);
  time += elapsed;
  y = CoolUtil::fpsLerp(y, targetY * 120 + 480, 0.17);
  if (isFlashing) color = std::fmod(time, 0.1) > 0.05 ? 0xffffffff : 0xff33ffff;
}

}  // namespace jivo::menus
