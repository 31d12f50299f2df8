/*
 * Shows the chosen text and a button, and lets the user pick another text from a context menu. A
 * click on the panel or the button leads to openContextMenu(), whose callback ends in setOption(),
 * where index and label change before onChange runs. The hover flags that update() reads come from
 * the previous frame, because the base update clears them.
 */
#include "jivo/editors/ui/UIDropDown.h"

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/util/Alive.h"
#include "jivo/editors/ui/UIButton.h"
#include "jivo/editors/ui/UIContextMenu.h"
#include "jivo/editors/ui/UIState.h"
#include "jivo/editors/ui/UIUtil.h"

namespace jivo::editors::ui {

using flixel::FlxG;

void UIDropDown::construct(double x, double y, int width, int height, const Array<String>& options, int index) {
  UISliceSprite::construct(x, y, width - height, height, "editors/ui/inputbox");
  this->options = options ? options : Array<String>::make();
  this->index = index;
  cursor = "button";
  members.push(label = make<UIText>(0, 0, width - height, this->options[index]));
  // The button lies inside the panel's right end, and the text starts 4 pixels in: with 320 by 32,
  // the panel is 288 wide and 252 remain for the text.
  if (const int room = width - 2 * height - 4; room > 0) label->keepOneLine(room);
  members.push(dropButton = make<UIButton>(0, 0, "V", nullptr, height, height));
}

void UIDropDown::update(double elapsed) {
  const bool opened = UIUtil::contextMenuOpened(curMenu), on = hovered || dropButton->hovered;
  framesOffset = opened || (hovered && FlxG::mouse->pressed) ? 18 : hovered ? 9 : 0;
  if (on && opened)
    curMenu->preventOutOfBoxClickDeletion();
  else if (on && FlxG::mouse->justReleased && (ownsPress() || dropButton->ownsPress()))
    openContextMenu();
  UIUtil::follow(label, this, 4, static_cast<int>((bHeight - label->height) / 2));
  UIUtil::follow(dropButton, this, bWidth - bHeight);
  UISliceSprite::update(elapsed);
}

void UIDropDown::setOption(int newIndex) {
  // Choosing the current option again does nothing, so onChange runs only for a real change.
  if (std::exchange(index, newIndex) == newIndex) return;
  label->text = options[index];
  if (onChange) onChange(index);
}

void UIDropDown::openContextMenu() {
  Ref<UIState> state = UIState::state;
  if (!state) return;
  Ref<flixel::FlxCamera> view = __lastDrawCameras[0];
  if (!view) view = FlxG::camera;
  auto rows = Array<UIContextMenuOption>::make();
  // The row's number is the length before the push: with index 2, the third row gets icon 1.
  for (const String& option : options) rows.push({{"label", option}, {"icon", rows.length() == index ? 1 : 0}});
  auto choose = [this](const Ref<UIContextMenu>&, int chosen, const Record&) { setOption(chosen); };
  auto place = getScreenPosition(nullptr, view);
  curMenu = state->openContextMenu(rows, flixel::util::whileAlive(this, choose), view->x + place->x,
                                   view->y + place->y + bHeight);
  place->put();
}

}  // namespace jivo::editors::ui
