/*
 * Builds a bar of menu buttons from left to right and notes in each update whether one of their
 * menus is open. anyMenuOpened is determined before the base class updates, so it doesn't include
 * menus opened or closed later in the frame.
 */
#include "jivo/editors/ui/UITopMenu.h"

#include "flixel/FlxG.h"
#include "jivo/editors/ui/UITopMenuButton.h"
#include "jivo/editors/ui/UIUtil.h"

namespace jivo::editors::ui {

using flixel::FlxG;

void UITopMenu::construct(const Array<UIContextMenuOption>& options) {
  this->options = options;
  UISliceSprite::construct(0, 0, FlxG::width, 25, "editors/ui/topmenu");
  scrollFactor->set();
  int x = 0;
  for (const UIContextMenuOption& option : options) {
    auto button = make<UITopMenuButton>(x, 0, this, option.label(), option.childs());
    // A button's width depends on its text, so it is known only after construction.
    x += button->bWidth;
    members.push(button);
  }
}

void UITopMenu::update(double elapsed) {
  anyMenuOpened = false;
  for (const Ref<flixel::FlxBasic>& member : members)
    if (auto button = member.as<UITopMenuButton>(); button && UIUtil::contextMenuOpened(button->curMenu))
      anyMenuOpened = true;
  UISliceSprite::update(elapsed);
  bWidth = FlxG::width;
}

}  // namespace jivo::editors::ui
