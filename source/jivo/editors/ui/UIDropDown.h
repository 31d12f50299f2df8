#pragma once

#include "jivo/editors/ui/UISliceSprite.h"

namespace jivo::editors::ui {

class UIButton;
class UIContextMenu;
class UIText;

// One of a few texts, chosen from a menu below.
class UIDropDown : public UISliceSprite {
 public:
  using Self = UIDropDown;
  // As wide as UINumericStepper: less than "width" by its height.
  void construct(double x, double y, int width, int height, const Array<String>& options, int index = 0);

  Ref<UIButton> dropButton;
  Ref<UIText> label;
  int index = 0;
  Array<String> options;
  Function onChange;           // (index)
  Ref<UIContextMenu> curMenu;  // the last one

  void update(double elapsed) override;
  virtual void setOption(int newIndex);
  virtual void openContextMenu();
};

}  // namespace jivo::editors::ui
