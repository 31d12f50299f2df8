/*
 * Opens and closes a menu from a button of the menu bar. A press on the button closes its open
 * menu in update(), while a release opens one in onHovered(); justClosed connects the two, so that
 * one click doesn't do both. UITopButton keeps this click handling but replaces openContextMenu()
 * with a call of onClick.
 */
#include "jivo/editors/ui/UITopMenuButton.h"

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "jivo/editors/ui/UIContextMenu.h"
#include "jivo/editors/ui/UIState.h"
#include "jivo/editors/ui/UITopMenu.h"
#include "jivo/editors/ui/UIUtil.h"

namespace jivo::editors::ui {

using flixel::FlxG;

void UITopMenuButton::construct(double x, double y, UITopMenu* parent, const String& label,
                                const Array<UIContextMenuOption>& contextMenu) {
  UISliceSprite::construct(x, y, 0, 23, "editors/ui/menu-item");
  this->contextMenu = contextMenu;
  this->parent = parent;
  cursor = "button";
  this->label = make<UIText>(4, 0, 0, label);
  this->label->alignment = "center";
  // The label was made with width 0 to measure its text; 8 more pixels leave 4 on each side of the
  // centered text.
  this->label->fieldWidth = this->label->frameWidth + 8;
  bWidth = static_cast<int>(this->label->fieldWidth);
  members.push(this->label);
}

void UITopMenuButton::update(double elapsed) {
  const bool wasHovered = hovered;
  UIUtil::follow(label, this, 0, static_cast<int>((bHeight - label->height) * 0.5));
  UISliceSprite::update(elapsed);
  if (!FlxG::mouse->pressed && justClosed > 0) --justClosed;
  bool opened = UIUtil::contextMenuOpened(curMenu);
  if (opened && FlxG::mouse->justPressed) {
    __rect->set(x, y, bWidth, bHeight);
    if (UIState::state->isOverlapping(this, __rect)) {
      curMenu->close();
      // The count stays at 2 while the mouse button is held. In the frame of the release it drops
      // to 1, so onHovered() doesn't open the menu, and one frame later it is 0. Starting at 1
      // would reopen the menu at once.
      justClosed = 2;
      opened = false;
    }
  }
  if (!autoAnim) return;
  alpha = wasHovered || opened ? 1 : 0;
  framesOffset = opened ? 9 : 0;
}

void UITopMenuButton::onHovered() {
  UISliceSprite::onHovered();
  if (UIUtil::contextMenuOpened(curMenu))
    curMenu->preventOutOfBoxClickDeletion();
  else if (FlxG::mouse->justReleased && ownsPress() && justClosed == 0)
    openContextMenu();
}

void UITopMenuButton::openContextMenu() {
  Ref<UIState> state = UIState::state;
  if (!state) return;
  Ref<flixel::FlxCamera> view = __lastDrawCameras[0];
  if (!view) view = FlxG::camera;
  auto place = getScreenPosition(nullptr, view);  // position without the camera's zoom, which is applied below
  // The menu begins at the button's lower left corner. With zoom 2 and no margins, a button at
  // (100, 0) with height 23 opens it at (200, 46).
  curMenu = state->openContextMenu(contextMenu, nullptr, (place->x - view->viewMarginX) * view->zoom,
                                   (place->y + bHeight - view->viewMarginY) * view->zoom);
  place->put();
}

void UITopButton::construct(double x, double y, const String& label) {
  UITopMenuButton::construct(x, y, nullptr, label, nullptr);
}

void UITopButton::update(double elapsed) {
  // There is no menu to close here, so no release may be ignored.
  justClosed = 0;
  autoAnim = false;
  UITopMenuButton::update(elapsed);
}

void UITopButton::openContextMenu() {
  if (onClick) onClick();
}

}  // namespace jivo::editors::ui
