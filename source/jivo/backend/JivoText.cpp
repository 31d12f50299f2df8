/*
 * Sets up flixel text in vcr.ttf at the given size; the colour -1 is 0xffffffff, so the text is
 * opaque white.
 */
#include "jivo/backend/JivoText.h"

#include "jivo/backend/assets/Paths.h"

namespace jivo::backend {

void JivoText::construct(double x, double y, double fieldWidth, const String& text, int size, bool border) {
  FlxText::construct(x, y, fieldWidth, text, size);
  setFormat(assets::Paths::font("vcr.ttf"), size, -1);
  if (border) setBorderStyle(flixel::text::FlxTextBorderStyle::OUTLINE, 0xff000000);
}

}  // namespace jivo::backend
