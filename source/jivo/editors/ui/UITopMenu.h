#pragma once

#include "jivo/editors/ui/UIContextMenuOption.h"
#include "jivo/editors/ui/UISliceSprite.h"

namespace jivo::editors::ui {

// The bar at the top of an editor. Each option is a word in it, with its "childs" as menu. For the shortcuts the same
// options go to UIUtil::processShortcuts.
class UITopMenu : public UISliceSprite {
 public:
  using Self = UITopMenu;
  void construct(const Array<UIContextMenuOption>& options);

  Array<UIContextMenuOption> options;
  bool anyMenuOpened = false;

  void update(double elapsed) override;
};

}  // namespace jivo::editors::ui
