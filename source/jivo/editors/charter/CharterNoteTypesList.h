// Dialog for the chart's list of note types. Notes refer to their type by its number in the list, so saving updates the
// notes.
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

  Ref<ui::UIButtonList> noteTypesList;  // contains NoteTypeButton rows
  Ref<ui::UIButton> saveButton;
  Ref<ui::UIButton> closeButton;
  static inline String pathString = "data/notes/";  // folder of the note types' scripts

  void create() override;
  virtual Array<String> getNoteTypesList(bool mods = false);  // returns the file names of the note types' scripts
  virtual void saveList();
};

}  // namespace jivo::editors::charter
