/*
 * Lets the user rename, reorder, add and delete the chart's note types as rows of a list. create()
 * makes a row for each current type and stores the type's number in it. saveList() compares these
 * numbers with the final places of the rows and gives the editor the new names, with a map from
 * old to new numbers. The editor's own list stays as it is until then.
 */
#include "jivo/editors/charter/CharterNoteTypesList.h"

#include "flixel/util/Alive.h"
#include "jivo/backend/assets/AssetSource.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/EachTrack.h"
#include "jivo/editors/charter/NoteTypeButton.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UIAutoCompleteTextBox.h"
#include "jivo/editors/ui/UIButtonList.h"

namespace jivo::editors::charter {

using backend::assets::AssetSource;
using flixel::math::FlxPoint;
using flixel::util::whileAlive;

void CharterNoteTypesList::create() {
  pausePlayback();
  winTitle = "Note Types List Editor";
  winWidth = 380, winHeight = 390;
  UISubstateWindow::create();

  const int width = winWidth - 40, top = static_cast<int>(dialog::addHeading(this, "Edit Note Types")) + 10;
  // Scripts from mods take precedence. If there are none, the rows get those of both sources.
  const Array<String> ofMods = getNoteTypesList(true), known = ofMods.isEmpty() ? getNoteTypesList() : ofMods;
  noteTypesList =
      make<ui::UIButtonList>(20, top, width, dialog::roomBelow(this, top), "", FlxPoint::get(width, 60.25), nullptr, 0);
  dialog::setPlainFrame(noteTypesList);
  auto addRow = [this, known](const String& name, int id) {
    auto row = make<NoteTypeButton>(0, 0, name, id, known, noteTypesList);
    noteTypesList->add(row);
    return row;
  };
  noteTypesList->addButton->callback = whileAlive(this, [this, addRow] {
    const int count = noteTypesList->buttons->members.length();
    addRow("Note Type "_s + Value(count).toString(), count);
  });
  // Changes the shown number but leaves row->type alone, because saveList() needs the old number.
  noteTypesList->dragCallback = [](const Ref<NoteTypeButton>& row, int, int place) {
    row->IDText->text = Value(place).toString() + "."_s;
  };
  int id = 0;
  for (const String& name : Charter::instance->noteTypes) {
    const Ref<NoteTypeButton> row = addRow(name, id);
    // Types count from 1, because 0 is the default note: the row with id 0 gets type 1.
    row->type = ++id;
  }
  add(noteTypesList);

  std::tie(saveButton, closeButton) = dialog::addEnding(this, Function(this, &CharterNoteTypesList::saveList));
}

Array<String> CharterNoteTypesList::getNoteTypesList(bool mods) {
  auto found = Array<String>::make();
  const Null<bool> source = mods ? Null<bool>(AssetSource::MODS) : AssetSource::BOTH;
  for (const String& file : backend::assets::Paths::getFolderContent(pathString, false, source))
    if (file.view().ends_with(".hx") && !found.contains(file)) found.push(file);
  return found;
}

void CharterNoteTypesList::saveList() {
  Ref<Charter> editor = Charter::instance;
  auto names = Array<String>::make();
  std::unordered_map<int, int> numbers;
  // Example: if the old types are A, B, C and the rows end as C, B, the map takes 1 to 0, 2 to 2
  // and 3 to 1.
  for (int old = 0; old <= editor->noteTypes.length(); ++old) numbers[old] = 0;  // deleted, if no row has this type
  for (const Ref<flixel::FlxBasic>& row : noteTypesList->buttons->members)
    if (auto type = row.as<NoteTypeButton>()) {
      names.push(type->textBox->label->text);
      if (type->type > 0) numbers[type->type] = names.length();
    }
  editor->setNoteTypes(names, numbers);
}

}  // namespace jivo::editors::charter
