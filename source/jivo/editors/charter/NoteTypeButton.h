#pragma once

#include "jivo/editors/ui/UIButton.h"

namespace jivo::editors::ui {
class UIAutoCompleteTextBox;
class UIButtonList;
}  // namespace jivo::editors::ui

namespace jivo::editors::charter {

// A row in the dialog for note types: the type's number, a picture of its notes, and its name.
class NoteTypeButton : public ui::UIButton {
 public:
  using Self = NoteTypeButton;
  void construct(double x, double y, const String& name, int id, const Array<String>& noteTypes,
                 const Ref<ui::UIButtonList>& parent);

  Ref<ui::UIText> IDText;
  Ref<flixel::FlxSprite> noteSpr;
  Ref<ui::UIAutoCompleteTextBox> textBox;
  Ref<ui::UIButton> deleteButton;
  Ref<flixel::FlxSprite> deleteIcon;
  HIDDEN int type = 0;  // the type's number before the list was edited; 0 for a new type

  void update(double elapsed) override;
  virtual void updateNote(const String& noteType);
};

}  // namespace jivo::editors::charter
