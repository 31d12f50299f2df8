#pragma once

#include "jivo/editors/ui/UIContextMenuOption.h"
#include "jivo/editors/ui/UISliceSprite.h"
#include "jivo/editors/ui/UIText.h"

namespace jivo::editors::ui {

class UIContextMenu;
class UITopMenu;

// A word in the bar at the top. It opens a menu below itself, and closes it when pressed again.
class UITopMenuButton : public UISliceSprite {
 public:
  using Self = UITopMenuButton;
  void construct(double x, double y, OPTIONAL UITopMenu* parent, const String& label,
                 const Array<UIContextMenuOption>& contextMenu);

  Ref<UIText> label;
  Array<UIContextMenuOption> contextMenu;
  Ref<UITopMenu> parent;
  Ref<UIContextMenu> curMenu;  // the last one
  int justClosed = 0;          // frames until letting go of the mouse opens it again
  bool autoAnim = true;        // the skin shows only under the mouse and while the menu is open

  void update(double elapsed) override;
  void onHovered() override;
  virtual void openContextMenu();
};

// One that does something itself instead.
class UITopButton : public UITopMenuButton {
 public:
  using Self = UITopButton;
  void construct(double x, double y, const String& label);

  Function onClick;

  void update(double elapsed) override;
  void openContextMenu() override;
};

}  // namespace jivo::editors::ui
