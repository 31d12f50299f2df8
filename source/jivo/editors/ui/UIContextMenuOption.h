#pragma once

#include "runtime/RecordView.h"
#include "runtime/runtime.h"

namespace jivo::editors::ui {

// An entry of a menu, and its shortcut. Menus and shortcuts share the record: the menu notes the row in "button".
//
//   {{"label", "Save"}, {"keybind", Array<int>{FlxKey::CONTROL, FlxKey::S}}, {"onSelect", Function(this, &X::save)}}
//
// In a list of them null is a line between two groups.
class UIContextMenuOption : public RecordView {
 public:
  using RecordView::RecordView;
  String label() const { return get("label"_s, ""_s); }
  Null<int> color() const { return get<Null<int>>("color"_s); }  // the row is tinted with it
  int icon() const { return get<int>("icon"_s); }                // from 1 in "editors/ui/context-icons"
  // Key codes that must be down, and negative ones of keys that must be up.
  Array<Array<int>> keybinds() const;                                  // "keybind" stands for a single one
  String keybindText() const { return get<String>("keybindText"_s); }  // instead of the first one's names
  Function onSelect() const { return get<Function>("onSelect"_s); }    // (option)
  bool closeOnSelect() const { return get("closeOnSelect"_s, true); }
  Function onCreate() const { return get<Function>("onCreate"_s); }  // (row)
  Array<UIContextMenuOption> childs() const { return get<Array<UIContextMenuOption>>("childs"_s); }
};

// The record keeps what was found, as scripts expect.
inline Array<Array<int>> UIContextMenuOption::keybinds() const {
  Array<Array<int>> all = get<Array<Array<int>>>("keybinds"_s);
  Array<int> single = get<Array<int>>("keybind"_s);
  if (all || !single) return all;
  UIContextMenuOption(*this).set("keybinds"_s, all = {single});
  return all;
}

}  // namespace jivo::editors::ui
