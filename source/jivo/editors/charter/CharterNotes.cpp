// Commands for the length and type of notes and for the grid snap, and the menus "Note" and "Snap".
#include "flixel/FlxSubState.h"
#include "flixel/input/keyboard/FlxKey.h"
#include "flixel/util/Alive.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterNoteTypesList.h"
#include "jivo/editors/ui/MenuOption.h"
#include "jivo/editors/ui/UITopMenu.h"
#include "jivo/editors/ui/UITopMenuButton.h"

namespace jivo::editors::charter {

using flixel::input::keyboard::FlxKey;

void Charter::_note_addsustain(const Value&) { changeNoteSustain(1); }
void Charter::_note_subtractsustain(const Value&) { changeNoteSustain(-1); }

// Changes the holds of the selected notes by this number of steps. The loop just collects the old
// and new lengths; the notes themselves are left to carryOut().
void Charter::changeNoteSustain(double change) {
  if (!mayEdit() || selection.isEmpty() || change == 0) return;
  auto changes = Array<Record>::make();
  for (const Ref<ui::UISprite>& marker : selection) {
    const Ref<CharterNote> note = marker.as<CharterNote>();
    if (!note) continue;
    // A hold can't become negative: 0.5 shortened by 1 gives 0. A note that is already at 0 then
    // gets no entry, and if no note has one, no undo step is added.
    const double before = note->susLength, after = std::max(before + change, 0.0);
    if (after != before) changes.push({{"note", note}, {"before", before}, {"after", after}});
  }
  if (!changes.isEmpty()) undos->addToUndo(carryOut(CharterChange::CEditSustains(changes)));
}

// Type 0 is the default note, and type n is noteTypes[n - 1]. Without newType, the current type is
// kept as far as the list still reaches, and applyToSelection resets the selected notes to 0.
void Charter::changeNoteType(Null<int> newType, bool applyToSelection) {
  noteType = std::clamp(newType.value_or(noteType), 0, noteTypes.length());
  // Must follow the assignment of noteType, because the menu ticks the entry that equals it.
  buildNoteTypesUI();
  auto notes = Array<Ref<CharterNote>>::make();
  auto before = Array<int>::make(), after = Array<int>::make();
  // Changes the note at once and remembers both types for undo. That is why the record below goes
  // to addToUndo() without carryOut(), unlike in changeNoteSustain().
  auto retype = [&](const Ref<CharterNote>& note, int type) {
    if (note->type == type) return;
    notes.push(note);
    before.push(note->type);
    after.push(type);
    note->updatePos(note->step, note->id, note->susLength, type);
  };
  // Notes outside the selection are checked too: with 3 types in the list, a note of type 5
  // becomes a default note.
  for (const Ref<CharterNote>& note : notesGroup->members.as<Ref<CharterNote>>())
    if (note->type < 0 || note->type > noteTypes.length()) retype(note, 0);
  if (applyToSelection)
    for (const Ref<ui::UISprite>& marker : selection)
      if (const Ref<CharterNote> note = marker.as<CharterNote>()) retype(note, newType ? noteType : 0);
  if (!notes.isEmpty()) undos->addToUndo(CharterChange::CEditSpecNotesType(notes, before, after));
}

// Installs a new list of types and renumbers the notes to match. "numbers" maps old numbers to new
// ones, with 0 for a deleted type.
void Charter::setNoteTypes(const Array<String>& names, const std::unordered_map<int, int>& numbers) {
  // Example: with 2 new names and a map that takes 3 to 1, a note of type 3 becomes 1. A note of
  // type 7, which the map lacks, becomes 0.
  const auto now = [&](int type) {
    if (const auto found = numbers.find(type); found != numbers.end()) return found->second;
    // The old list had no name for this number. The note keeps the number if the new list has a name for it.
    return type < 0 || type > names.length() ? 0 : type;
  };
  auto notes = Array<Ref<CharterNote>>::make();
  auto before = Array<int>::make(), after = Array<int>::make();
  for (const Ref<CharterNote>& note : notesGroup->members.as<Ref<CharterNote>>()) {
    const int old = note->type, type = now(old);
    if (type == old) continue;
    notes.push(note);
    before.push(old);
    after.push(type);
    // Passes the note's own step, lane and length, so the order by step in notesGroup still holds
    // during the loop.
    note->updatePos(note->step, note->id, note->susLength, type);
  }
  // The exchange puts the new list in place and hands the old one to the undo record. The
  // renumbered notes join the same record, because their numbers make sense only with the matching
  // list.
  Changes changes{CharterChange::CEditNoteTypes(std::exchange(noteTypes, names), names)};
  if (!notes.isEmpty()) changes.push(CharterChange::CEditSpecNotesType(notes, before, after));
  record(changes);
  // The chosen type follows its name to the new number. This has to happen before the menu is
  // built, which ticks it.
  noteType = now(noteType);
  buildNoteTypesUI();
}

void Charter::editNoteTypesList(const Value&) { openSubState(make<CharterNoteTypesList>()); }

// Returns null if there is no menu bar yet or the entry isn't a menu button. setMenu() then
// changes neither copy.
ui::UITopMenuButton* Charter::menuButton(int index) const {
  return topMenuSpr ? dynamic_cast<ui::UITopMenuButton*>(topMenuSpr->members[index].get()) : nullptr;
}

// Updates both copies of a menu: "topMenu" is used for shortcuts, the button's list for display.
void Charter::setMenu(int index, const Array<UIContextMenuOption>& options) {
  ui::UITopMenuButton* const button = menuButton(index);
  if (!button) return;
  button->contextMenu = options;
  topMenu[index].set("childs"_s, options);
}

// The ticks are fixed when the options are built, so this must run again after a change of
// noteType or noteTypes. The options are also returned, because setMenu() drops them while there
// is no button.
Array<UIContextMenuOption> Charter::buildNoteTypesUI() {
  using namespace ui::dialog;
  auto type = [this](int id, const String& name) {
    const String label = "("_s + Value(id).toString() + ") "_s + name;
    const auto choose = [this, id] { changeNoteType(id); };
    UIContextMenuOption option = toggle(label, this, choose, noteType == id);
    // Types 0 to 9 get the digit key of their number; from 10 on, one digit isn't enough.
    if (id <= 9) option.set("keybind"_s, Array<int>{FlxKey::ZERO + id});
    return option;
  };
  Array<UIContextMenuOption> options{
      command("Add sustain length", this, &Charter::_note_addsustain, {FlxKey::E}),
      command("Subtract sustain length", this, &Charter::_note_subtractsustain, {FlxKey::Q}),
      nullptr,
      command("Select all", this, &Charter::_note_selectall, {FlxKey::CONTROL, FlxKey::A}),
      command("Select measure", this, &Charter::_note_selectmeasure, {FlxKey::CONTROL, FlxKey::SHIFT, FlxKey::A}),
      nullptr,
      type(0, "Default Note"_s)};
  for (int i = 0; i < noteTypes.length(); ++i) options.push(type(i + 1, noteTypes[i]));
  options.push(dialogCommand("Edit Note Types List", this, &Charter::editNoteTypesList));
  setMenu(noteIndex, options);
  return options;
}

Array<UIContextMenuOption> Charter::buildSnapsUI() {
  using namespace ui::dialog;
  Array<UIContextMenuOption> options{command("↑ Grid Snap", this, &Charter::_snap_increasesnap, {FlxKey::X}),
                                     command("Reset Grid Snap", this, &Charter::_snap_resetsnap),
                                     command("↓ Grid Snap", this, &Charter::_snap_decreasesnap, {FlxKey::Z}), nullptr};
  for (const int snap : quants) {
    const auto choose = [this, snap] { setquant(snap); };
    options.push(toggle(Value(snap).toString() + "x Grid Snap"_s, this, choose, quant == snap));
  }
  setMenu(snapIndex, options);
  return options;
}

void Charter::_snap_increasesnap(const Value&) { changequant(1); }
void Charter::_snap_decreasesnap(const Value&) { changequant(-1); }
// This value doesn't depend on quants. If the list lacks it, no entry in the menu is ticked.
void Charter::_snap_resetsnap(const Value&) { setquant(16); }

void Charter::changequant(int change) {
  const int count = quants.length();
  if (!count) throwError("There is no grid snap to choose: \"quants\" is empty.");
  // Wraps around at both ends. With 5 snaps, going up from index 4 gives 5 % 5 = 0, and going down
  // from index 0 gives -1, which the added count turns into 4. Without that addition the index
  // would be negative, because % keeps the sign in C++.
  setquant(quants[((quants.indexOf(quant) + change) % count + count) % count]);
}

void Charter::setquant(int value) {
  // Values below 1 become 1. The menu is built afterwards, so that its tick moves to the new snap.
  quant = std::max(value, 1);
  buildSnapsUI();
}

}  // namespace jivo::editors::charter
