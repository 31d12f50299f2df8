/*
 * Eases a title towards its row and alternates its tint while it flashes.
 */
#include "jivo/menus/MenuItem.h"

#include <algorithm>
#include <cmath>

#include "flixel/util/FlxAxes.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"

namespace jivo::menus {

void MenuItem::construct(double x, double y, const String& image) {
  FlxSprite::construct(x, y);
  backend::utils::CoolUtil::loadAnimatedGraphic(this, backend::assets::Paths::image(image, nullptr, true));
  screenCenter(flixel::util::FlxAxes::X);
  antialiasing = true;
}

void MenuItem::update(double elapsed) {
  FlxSprite::update(elapsed);
  time += elapsed;
  // At 60 frames per second, each frame covers 17% of the remaining distance. The clamp stops a
  // long frame from overshooting.
  y += std::clamp(0.17 * 60 * elapsed, 0.0, 1.0) * (targetY * 120 + 480 - y);
  if (isFlashing) color = std::fmod(time, 0.1) > 0.05 ? 0xffffffff : 0xff33ffff;
}

}  // namespace jivo::menus
