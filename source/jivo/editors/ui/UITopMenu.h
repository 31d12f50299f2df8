#pragma once

#include "jivo/editors/ui/UIContextMenuOption.h"
#include "jivo/editors/ui/UISliceSprite.h"

namespace jivo::editors::ui {

// Menu bar at the top of an editor. Each option is a button that opens its "childs" as a menu. For the shortcuts, the
// editor must pass the same options to UIUtil::processShortcuts in each frame.
class UITopMenu : public UISliceSprite {
 public:
  using Self = UITopMenu;
  void construct(const Array<UIContextMenuOption>& options);

  Array<UIContextMenuOption> options;
  bool anyMenuOpened = false;

  void update(double elapsed) override;
};

}  // namespace jivo::editors::ui
