#pragma once

#include "runtime/RecordView.h"
#include "runtime/runtime.h"

namespace jivo::editors::ui {

// Menu entry with its shortcuts. Menus and UIUtil::processShortcuts share the record. An open menu stores the entry's
// row in the field "button".
//
//   {{"label", "Save"}, {"keybind", Array<int>{FlxKey::CONTROL, FlxKey::S}}, {"onSelect", Function(this, &X::save)}}
//
// In a list, null is a separator.
class UIContextMenuOption : public RecordView {
 public:
  using RecordView::RecordView;
  String label() const { return get("label"_s, ""_s); }
  Null<int> color() const { return get<Null<int>>("color"_s); }  // tint of the row
  int icon() const { return get<int>("icon"_s); }  // frame of "editors/ui/context-icons", counted from 1; 0: no icon
  // Key combinations: the codes of keys that must be down, and the negative codes of keys that must be up.
  Array<Array<int>> keybinds() const;  // the field "keybind" may contain a single combination instead
  String keybindText() const { return get<String>("keybindText"_s); }  // shown instead of the key names
  Function onSelect() const { return get<Function>("onSelect"_s); }    // called with (option)
  bool closeOnSelect() const { return get("closeOnSelect"_s, true); }
  Function onCreate() const { return get<Function>("onCreate"_s); }  // called with (row)
  Array<UIContextMenuOption> childs() const { return get<Array<UIContextMenuOption>>("childs"_s); }
};

// If the entry has only the field "keybind", also stores the combination in "keybinds", where scripts expect it.
inline Array<Array<int>> UIContextMenuOption::keybinds() const {
  Array<Array<int>> all = get<Array<Array<int>>>("keybinds"_s);
  Array<int> single = get<Array<int>>("keybind"_s);
  if (all || !single) return all;
  UIContextMenuOption(*this).set("keybinds"_s, all = {single});
  return all;
}

}  // namespace jivo::editors::ui
