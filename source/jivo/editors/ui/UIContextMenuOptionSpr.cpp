/*
 * Measures an option's texts to size its row, lays the parts out again on each draw and reports a
 * click to the menu. The layout can't be fixed in construct, because the menu widens its rows to a
 * common width afterwards.
 */
#include "jivo/editors/ui/UIContextMenuOptionSpr.h"

#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/util/FlxColor.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/editors/ui/UIContextMenu.h"
#include "jivo/editors/ui/UIText.h"
#include "jivo/editors/ui/UIUtil.h"

namespace jivo::editors::ui {

using flixel::FlxG;
using flixel::util::FlxColor;

// Shows only the first combination, without the keys that must be up: {17, 83, -16} gives the
// names of 17 and 83, joined by "+".
static String shortcut(const UIContextMenuOption& option) {
  if (String text = option.keybindText()) return text;
  Array<Array<int>> all = option.keybinds();
  Array<String> names = Array<String>::make();
  if (all && all[0])
    for (int key : all[0])
      if (key > 0) names.push(UIUtil::toUIString(key));
  return names.join("+");
}

void UIContextMenuOptionSpr::construct(double x, double y, const UIContextMenuOption& option, UIContextMenu* parent) {
  this->option = option;
  this->parent = parent;
  label = make<UIText>(20, 2, 0, option.label());
  int width = label->frameWidth + 22;
  if (option.icon() > 0) {
    icon = make<flixel::FlxSprite>();
    icon->loadGraphic(backend::assets::Paths::image("editors/ui/context-icons"), true, 20, 20);
    icon->animation->add("icon", {option.icon() - 1}, 0, true);
    icon->animation->play("icon");
  }
  if (option.keybinds() || option.keybindText()) {
    labelKeybind = make<UIText>(label->x + label->frameWidth + 10, 2, 0, shortcut(option));
    labelKeybind->alpha = 0.75;
    width = static_cast<int>(labelKeybind->x + labelKeybind->frameWidth + 10);
  }
  // The size comes from the texts, so they are made first. With a label 60 pixels wide and a
  // shortcut 40 wide, the shortcut starts at 90 and the row is 140 wide.
  UISliceSprite::construct(x, y, width, label->frameHeight, "editors/ui/menu-item");
  for (const Ref<flixel::FlxSprite>& part : {Ref<flixel::FlxSprite>(label), icon, Ref<flixel::FlxSprite>(labelKeybind)})
    if (part) members.push(part);
}

void UIContextMenuOptionSpr::draw() {
  const Null<int> tint = option.color();
  // Without a tint, the row's background is visible only under the mouse.
  alpha = tint || hovered ? 1 : 0;
  if (tint) color = FlxColor(*tint).getLightened(hovered ? 0.4 : 0);
  UIUtil::follow(label, this, 20, 2);
  if (icon) UIUtil::follow(icon, this, 0, 2 + (label->frameHeight - icon->frameHeight) / 2);
  if (labelKeybind) UIUtil::follow(labelKeybind, this, bWidth - labelKeybind->frameWidth - 10, 2);
  UISliceSprite::draw();
}

void UIContextMenuOptionSpr::onHovered() {
  UISliceSprite::onHovered();
  // The button may have been held down since before the menu opened; such a release selects
  // nothing.
  if (FlxG::mouse->justReleased && parent->ownsPress()) parent->select(option);
}

}  // namespace jivo::editors::ui
