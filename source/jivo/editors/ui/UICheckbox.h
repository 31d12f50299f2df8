/*
 * A checkbox with a label; the mark and the label are placed relative to the box before drawing.
 */
#pragma once

#include "jivo/editors/ui/UISprite.h"
#include "jivo/editors/ui/UIText.h"

namespace jivo::editors::ui {

class UICheckbox : public UISprite {
 public:
  using Self = UICheckbox;
  void construct(double x, double y, const String& text, bool checked = false, int w = 0);

  // Setting this directly doesn't call onChecked; the next update shows the new state.
  bool checked = false;
  Function onChecked;  // called with (checked) after a click
  Ref<UIText> field;
  Ref<flixel::FlxSprite> check;

  void update(double elapsed) override;
  void draw() override;
  void updateButton() override;
  void onHovered() override;
  void updatePositions();
};

}  // namespace jivo::editors::ui
