#pragma once

#include "jivo/editors/ui/UIButton.h"

namespace jivo::editors::ui {
class UIAutoCompleteTextBox;
class UIButtonList;
}  // namespace jivo::editors::ui

namespace jivo::editors::charter {

// A row of the dialog for note types: its number, how such notes look, and its name.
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
  HIDDEN int type = 0;  // its number in the chart so far: 0 for a new one

  void update(double elapsed) override;
  virtual void updateNote(const String& noteType);
};

}  // namespace jivo::editors::charter
