/*
 * Draws a circle inside a ring and makes it follow the ring in each update, so that callers only
 * need to move "selector" and set curColor.
 */
#include "jivo/editors/ui/UIColorWheelSelector.h"

#include "flixel/util/FlxSpriteUtil.h"
#include "jivo/backend/assets/Paths.h"
#include "openfl/geom/ColorTransform.h"

namespace jivo::editors::ui {

void UIColorWheelSelector::construct(double x, double y, Null<int> color) {
  FlxTypedSpriteGroup::construct();
  if (color) curColor = *color;
  add(selector = make<flixel::FlxSprite>(x, y, backend::assets::Paths::image("editors/ui/slider")));
  add(colorCircle = make<flixel::FlxSprite>(x + 2, y + 2));
  // The last argument asks for a separate bitmap; drawing into a shared one would change other
  // sprites.
  colorCircle->makeGraphic(12, 12, 0, true);
  flixel::util::FlxSpriteUtil::drawCircle(colorCircle);
  selector->antialiasing = colorCircle->antialiasing = true;
  colorCircle->colorTransform->color = curColor;
}

void UIColorWheelSelector::update(double elapsed) {
  FlxTypedSpriteGroup::update(elapsed);
  colorCircle->setPosition(selector->x + 2, selector->y + 2);
  colorCircle->colorTransform->color = curColor;
}

}  // namespace jivo::editors::ui
