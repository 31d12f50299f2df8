#include "jivo/editors/ui/UIBackdrop.h"

#include <cmath>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"

namespace jivo::editors::ui {

using flixel::FlxG;

void UIBackdrop::construct(double x, double y, const Value& graphic) { UISprite::construct(x, y, graphic); }

void UIBackdrop::draw() {
  const double oldX = x, oldY = y, factorX = scrollFactor->x, factorY = scrollFactor->y, w = width, h = height;
  if (Ref<flixel::FlxCamera> view = get_camera(); view && w >= 1 && h >= 1) {
    // Position of the first tile, left of and above the screen. It includes the scroll, so scrollFactor is 0 while
    // drawing.
    auto first = [](double place, double size) { return place - size * std::ceil((place + size) / size); };
    const double left = first(oldX - view->scroll->x * factorX, w), top = first(oldY - view->scroll->y * factorY, h);
    scrollFactor->set();
    for (double row = top; row < FlxG::height; row += h)
      for (double column = left; column < FlxG::width; column += w) {
        setPosition(column, row);
        UISprite::drawSuper();
      }
    setPosition(oldX, oldY);
    scrollFactor->set(factorX, factorY);
  }
  drawMembers();
}

}  // namespace jivo::editors::ui
