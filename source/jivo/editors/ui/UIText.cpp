#include "jivo/editors/ui/UIText.h"

#include "openfl/display/BitmapData.h"

namespace jivo::editors::ui {

using flixel::text::FlxTextBorderStyle;

void UIText::construct(double x, double y, double w, const String& text, int size, int color, bool outline) {
  JivoText::construct(x, y, w, text, size, false);
  this->color = color;
  if (outline) setBorderStyle(FlxTextBorderStyle::OUTLINE_FAST, static_cast<int>(0x88000000));
  active = false;
  antialiasing = false;
}

void UIText::applyBorderStyle() {
  if (!optimized || borderStyle != FlxTextBorderStyle::OUTLINE_FAST) return JivoText::applyBorderStyle();
  if (_hasBorderAlpha) _borderPixels = make<openfl::display::BitmapData>(graphic->width, graphic->height, true, 0);
  const int iterations = std::max(1, static_cast<int>(borderSize * borderQuality));
  applyFormats(nullptr, true);
  for (int i = 1; i <= iterations; ++i) {
    const double d = i * borderSize / iterations;
    copyTextWithOffset(-d, -d);
    copyTextWithOffset(2 * d, 2 * d);
    _matrix->translate(-d, -d);
  }
}

}  // namespace jivo::editors::ui
