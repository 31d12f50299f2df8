#pragma once

#include "jivo/editors/ui/UISliceSprite.h"
#include "jivo/editors/ui/UIText.h"

namespace jivo::editors::ui {

// A button with a text in its middle. A click is a press and a release on it.
class UIButton : public UISliceSprite {
 public:
  using Self = UIButton;
  void construct(double x, double y, const String& text, const Function& callback = {}, int w = 120, int h = 32);

  Function callback;
  Ref<UIText> field;
  bool shouldPress = true;  // false: clicks do nothing
  bool hasBeenPressed = false;

  void update(double elapsed) override;
  void draw() override;
  void onHovered() override;
  void resize(int w, int h) override;
  // Also chooses the skin: the normal skin for white, the grey skin for other colours, because only the grey skin can
  // be tinted.
  int set_color(int value) override;
};

}  // namespace jivo::editors::ui
