// The dialog for a chart's note types. Notes name theirs by its place in the list: where that changes they go along.
#pragma once

#include "jivo/editors/ui/UISubstateWindow.h"

namespace jivo::editors::ui {
class UIButton;
class UIButtonList;
}  // namespace jivo::editors::ui

namespace jivo::editors::charter {

class CharterNoteTypesList : public ui::UISubstateWindow {
 public:
  using Self = CharterNoteTypesList;

  Ref<ui::UIButtonList> noteTypesList;  // of NoteTypeButton
  Ref<ui::UIButton> saveButton;
  Ref<ui::UIButton> closeButton;
  static inline String pathString = "data/notes/";  // where a note type has its script

  void create() override;
  virtual Array<String> getNoteTypesList(bool mods = false);  // the scripts' file names
  virtual void saveList();
};

}  // namespace jivo::editors::charter
