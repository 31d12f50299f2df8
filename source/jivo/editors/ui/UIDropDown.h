#pragma once

#include "jivo/editors/ui/UISliceSprite.h"

namespace jivo::editors::ui {

class UIButton;
class UIContextMenu;
class UIText;

// Drop-down list: one of several texts, chosen from a menu that opens below.
class UIDropDown : public UISliceSprite {
 public:
  using Self = UIDropDown;
  // The widget is "width" minus "height" pixels wide, like UINumericStepper.
  void construct(double x, double y, int width = 320, int height = 32, const Array<String>& options = {},
                 int index = 0);

  Ref<UIButton> dropButton;
  Ref<UIText> label;
  int index = 0;
  Array<String> options;
  Function onChange;           // called with (index)
  Ref<UIContextMenu> curMenu;  // the menu that this widget opened last

  void update(double elapsed) override;
  virtual void setOption(int newIndex);
  virtual void openContextMenu();
};

}  // namespace jivo::editors::ui
