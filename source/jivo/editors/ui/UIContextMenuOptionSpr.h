/*
 * A menu row that keeps its option and its menu, to which it passes a click.
 */
#pragma once

#include "jivo/editors/ui/UIContextMenuOption.h"
#include "jivo/editors/ui/UISliceSprite.h"

namespace jivo::editors::ui {

class UIContextMenu;
class UIText;

// Row of a menu: icon, text and shortcut.
class UIContextMenuOptionSpr : public UISliceSprite {
 public:
  using Self = UIContextMenuOptionSpr;
  void construct(double x, double y, const UIContextMenuOption& option, UIContextMenu* parent);

  Ref<UIText> label;
  Ref<UIText> labelKeybind;
  Ref<flixel::FlxSprite> icon;
  // Shares its record with the menu's list; draw reads the tint from it each time.
  UIContextMenuOption option;
  Ref<UIContextMenu> parent;

  void draw() override;
  void onHovered() override;
};

}  // namespace jivo::editors::ui
