#pragma once

#include "jivo/editors/ui/UIContextMenuOption.h"
#include "jivo/editors/ui/UISliceSprite.h"
#include "jivo/editors/ui/UIText.h"

namespace jivo::editors::ui {

class UIContextMenu;
class UITopMenu;

// Button of the menu bar that opens a menu below itself. Pressing the button again closes the menu.
class UITopMenuButton : public UISliceSprite {
 public:
  using Self = UITopMenuButton;
  void construct(double x, double y, OPTIONAL UITopMenu* parent, const String& label,
                 const Array<UIContextMenuOption>& contextMenu);

  Ref<UIText> label;
  Array<UIContextMenuOption> contextMenu;
  Ref<UITopMenu> parent;
  Ref<UIContextMenu> curMenu;  // the menu that this button opened last
  int justClosed = 0;          // above 0: this click has closed the menu, so the release must not open it again
  bool autoAnim = true;        // the background is visible only while the button is hovered or the menu is open

  void update(double elapsed) override;
  void onHovered() override;
  virtual void openContextMenu();
};

// Button of the menu bar that calls "onClick" instead of opening a menu.
class UITopButton : public UITopMenuButton {
 public:
  using Self = UITopButton;
  void construct(double x, double y, const String& label);

  Function onClick;

  void update(double elapsed) override;
  void openContextMenu() override;
};

}  // namespace jivo::editors::ui
