/*
 * Draws a bar whose thumb shows "start" and "size" within "length", and turns a held mouse into a
 * new position. update() first places the thumb from "start", then passes the chosen position to
 * onChange; the thumb follows only when the owner writes it back to "start".
 */
#include "jivo/editors/ui/UIScrollBar.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/editors/ui/UISliceSprite.h"
#include "jivo/editors/ui/UIUtil.h"

namespace jivo::editors::ui {

using backend::assets::Paths;
using flixel::FlxG;

void UIScrollBar::construct(double x, double y, double length, double start, double size, int w, Null<double> h) {
  UISprite::construct(x, y, Paths::image("editors/ui/scrollbar-bg"));
  scale->set(1, h && !std::isnan(*h) ? *h : std::trunc(FlxG::height - y));
  // update() takes the bar's length in pixels from "height", which follows the scale only after
  // this call.
  updateHitbox();
  alpha = 0.5;
  this->length = length;
  this->start = start;
  this->size = size;
  thumb = make<UISliceSprite>(0, 0, w, 0, "editors/ui/scrollbar");
  thumb->cursor = "button";
  members.push(thumb);
  members.push(thumbIcon = make<flixel::FlxSprite>(0, 0, Paths::image("editors/ui/scrollbar-icon")));
}

void UIScrollBar::update(double elapsed) {
  // Read before the base update, which clears these flags.
  const bool onThumb = thumb->hovered, on = hovered || onThumb;
  UISprite::update(elapsed);

  // The bar's range is the content, plus half a view before it and a complete view after it.
  const double pixels = height, range = length + 1.5 * size, first = -size / 2;
  const bool usable = pixels > 0 && range > 0;
  // With length 1000, size 200 and 650 pixels, the range is 1300 and a unit is 0.5 pixels: start 0
  // puts the thumb at 50, 150 pixels high.
  const double unit = usable ? pixels / range : 0;
  UIUtil::follow(thumb, this, 0, (start - first) * unit);
  thumb->bHeight = static_cast<int>(std::clamp(1.5 * size * unit, 0.0, pixels));
  UIUtil::follow(thumbIcon, thumb, 0, std::trunc((thumb->bHeight - thumbIcon->height) * 0.5));
  thumbIcon->alpha = thumb->bHeight > 30 ? 1 : 0;

  const bool held = on && FlxG::mouse->pressed && (ownsPress() || thumb->ownsPress());
  thumb->framesOffset = held ? 18 : onThumb ? 9 : 0;
  if (!held || !usable) return;
  const double chosen = std::clamp((UIUtil::mouseOn(this).y - y) / unit + first, 0.0, length);
  if (chosen >= length) return;
  value = chosen;
  // Called in each frame while the bar is held, even if the value is the same.
  if (onChange) onChange(value);
}

}  // namespace jivo::editors::ui
