// Functions that create the entries of the editors' menus, for .cpp files only.
#pragma once

#include "flixel/util/Alive.h"
#include "jivo/editors/ui/UIContextMenuOptionSpr.h"
#include "jivo/editors/ui/UIText.h"

namespace jivo::editors::ui::dialog {

inline UIContextMenuOption menu(const char* label, const Array<UIContextMenuOption>& childs) {
  return Record{{"label", label}, {"childs", childs}};
}

// Creates a menu entry. The action is a method of the owner, or a lambda that uses the owner. "keys" and "otherKeys"
// are two alternative shortcuts.
template <class Owner, class Action>
UIContextMenuOption command(const String& label, Owner* owner, Action action, const Array<int>& keys = nullptr,
                            const Array<int>& otherKeys = nullptr) {
  UIContextMenuOption option = Record{{"label", label}};
  if constexpr (std::is_member_function_pointer_v<Action>)
    option.set("onSelect"_s, Function(owner, action));
  else
    option.set("onSelect"_s, flixel::util::whileAlive(owner, action));
  if (otherKeys)
    option.set("keybinds"_s, Array<Array<int>>{keys, otherKeys});
  else if (keys)
    option.set("keybind"_s, keys);
  return option;
}

// An entry that can be on or off. A tick shows that it is on.
template <class Owner, class Action>
UIContextMenuOption toggle(const String& label, Owner* owner, Action action, bool on) {
  UIContextMenuOption option = command(label, owner, action);
  option.set("icon"_s, on ? 1 : 0);
  return option;
}

// An entry that opens a dialog.
template <class Owner, class Action>
UIContextMenuOption dialogCommand(const char* label, Owner* owner, Action action) {
  UIContextMenuOption option = command(label, owner, action);
  option.set("color"_s, static_cast<int>(0xFF959829));
  option.set("icon"_s, 4);
  option.set("onCreate"_s, Function([](const Ref<UIContextMenuOptionSpr>& row) {
               if (row->icon) row->icon->offset->x = -2;
               row->label->offset->x = -2;
             }));
  return option;
}

}  // namespace jivo::editors::ui::dialog
