#pragma once

#include "jivo/backend/JivoText.h"

namespace jivo::editors::ui {

// The labels of the editors: small and sharp, with a thin outline. With width 0, a label is as wide as its text.
class UIText : public backend::JivoText {
 public:
  using Self = UIText;
  void construct(double x, double y, double w, const String& text, int size = 15, int color = -1, bool outline = true);

  bool optimized = false;  // draws the outline with half as many copies of the text

  // The next two functions are for text boxes: one line of text, which scrolls if it is too long.
  HIDDEN void keepOneLine(double width);
  HIDDEN void scrollTo(int pixels);
  void draw() override;
  void applyBorderStyle() override;
  void doAdditionalMatrixStuff(flixel::FlxMatrix* matrix, flixel::FlxCamera* camera) override;
};

}  // namespace jivo::editors::ui
