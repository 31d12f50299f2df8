/*
 * Keeps small labels sharp. draw() chooses the scale at which the text is rendered, and
 * doAdditionalMatrixStuff() then rounds the position to pixels of that same scale. Changes that
 * affect the rendered picture set _regen, which makes the base class render the text again.
 */
#include "jivo/editors/ui/UIText.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/system/scaleModes/BaseScaleMode.h"
#include "openfl/display/BitmapData.h"
#include "openfl/text/TextField.h"

namespace jivo::editors::ui {

using flixel::text::FlxTextBorderStyle;

void UIText::construct(double x, double y, double w, const String& text, int size, int color, bool outline) {
  JivoText::construct(x, y, w, text, size, false);
  this->color = color;
  if (outline) setBorderStyle(FlxTextBorderStyle::OUTLINE_FAST, 0x88000000);
  active = false;
  antialiasing = false;
}

void UIText::keepOneLine(double width) {
  openfl::text::TextField& line = *textField;
  line.wordWrap = false;
  // Must come before the width is set, because an auto-sized field computes its own width.
  line.autoSize = openfl::text::TextFieldAutoSize::NONE;
  line.width = width;
  line.height = line.getLineMetrics(0)->height + 4;
  wordWrap = false;  // this setter also measures the text
}

void UIText::scrollTo(int pixels) {
  const int before = textField->scrollH;
  textField->scrollH = pixels;
  // scrollH is read back because the text field limits it to the valid range; a request beyond the
  // end may change nothing.
  if (textField->scrollH != before) _regen = true;
}

// Renders the text at the window's resolution and aligns it to whole pixels, because scaled letters lose their shape.
void UIText::draw() {
  const double window = clipRect ? 1 : std::clamp<double>(flixel::FlxG::scaleMode->scale->y, 0.5, 4);
  if (std::exchange(pixelScale, window) != window) _regen = true;
  JivoText::draw();
}

void UIText::doAdditionalMatrixStuff(flixel::FlxMatrix* matrix, flixel::FlxCamera* camera) {
  JivoText::doAdditionalMatrixStuff(matrix, camera);
  // With pixelScale 2, tx = 10.3 becomes round(20.6) / 2 = 10.5, a whole pixel of the window.
  matrix->tx = std::round(matrix->tx * pixelScale) / pixelScale;
  matrix->ty = std::round(matrix->ty * pixelScale) / pixelScale;
}

void UIText::applyBorderStyle() {
  if (!optimized || borderStyle != FlxTextBorderStyle::OUTLINE_FAST) return JivoText::applyBorderStyle();
  if (_hasBorderAlpha) _borderPixels = make<openfl::display::BitmapData>(graphic->width, graphic->height, true, 0);
  const int iterations = std::max(1, static_cast<int>(borderSize * borderQuality));
  applyFormats(nullptr, true);
  for (int i = 1; i <= iterations; ++i) {
    const double d = i * borderSize / iterations;
    copyTextWithOffset(-d, -d);
    // The offsets add up in _matrix: -d, then +2d, puts the second copy at +d, and the translation
    // below returns to 0 for the next round.
    copyTextWithOffset(2 * d, 2 * d);
    _matrix->translate(-d, -d);
  }
}

}  // namespace jivo::editors::ui
