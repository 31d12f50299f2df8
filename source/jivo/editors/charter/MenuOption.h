// Entries of the chart editor's menus.
#pragma once

#include "flixel/FlxSprite.h"
#include "jivo/editors/ui/UIContextMenuOptionSpr.h"
#include "jivo/editors/ui/UIText.h"

namespace jivo::editors::charter {

// Builds the record that the other two helpers extend. The callback is bound to a plain owner
// pointer, so the owner must outlive the menu entry. Without keys, the "keybind" field is left out
// altogether.
template <class Owner, class Method>
ui::UIContextMenuOption command(const char* label, Owner* owner, Method method, const Array<int>& keys = nullptr) {
  ui::UIContextMenuOption option = Record{{"label", label}, {"onSelect", Function(owner, method)}};
  if (keys) option.set("keybind"_s, keys);
  return option;
}

// One that can be on or off.
template <class Owner, class Method>
ui::UIContextMenuOption toggle(const char* label, Owner* owner, Method method, bool on) {
  ui::UIContextMenuOption option = command(label, owner, method);
  // The icon number carries the state: 1 for on, 0 for off.
  option.set("icon"_s, on ? 1 : 0);
  return option;
}

// One that opens a dialog.
template <class Owner, class Method>
ui::UIContextMenuOption dialogCommand(const char* label, Owner* owner, Method method) {
  ui::UIContextMenuOption option = command(label, owner, method);
  option.set("color"_s, static_cast<int>(0xFF959829));
  option.set("icon"_s, 4);
  // Runs once the row's sprites exist. A negative offset moves a sprite to the right, here by 2
  // pixels.
  option.set("onCreate"_s, Function([](const Ref<ui::UIContextMenuOptionSpr>& row) {
               if (row->icon) row->icon->offset->x = -2;
               row->label->offset->x = -2;
             }));
  return option;
}

}  // namespace jivo::editors::charter
