#pragma once

#include "jivo/editors/ui/UISubstateWindow.h"

namespace jivo::editors::ui {
class UIButton;
class UICheckbox;
class UINumericStepper;
class UITextBox;
}  // namespace jivo::editors::ui

namespace jivo::editors::character {

// Dialog that creates or edits an animation. The animation is a record in the format of XMLUtil::extractAnimFromXML.
// The dialog doesn't modify the given record: "onSave" gets a new record.
class CharacterAnimScreen : public ui::UISubstateWindow {
 public:
  using Self = CharacterAnimScreen;
  void construct(const Record& animData = nullptr, const Function& onSave = {});

  Record animData;
  Ref<ui::UITextBox> nameTextBox;
  Ref<ui::UITextBox> animTextBox;
  Ref<ui::UINumericStepper> fpsStepper;
  Ref<ui::UICheckbox> loopedCheckbox;
  Ref<ui::UITextBox> indicesTextBox;
  Ref<ui::UINumericStepper> offsetXStepper;
  Ref<ui::UINumericStepper> offsetYStepper;
  Ref<ui::UIButton> saveButton;
  Ref<ui::UIButton> closeButton;
  Function onSave;  // called with (data), or with null if the player cancelled a new animation

  void create() override;
  virtual void saveAnimData();

 private:
  void addFields(double x, double y);
  void addButtons(bool isNew);
  String fault();
  String oldName_;  // null for a new animation
};

}  // namespace jivo::editors::character
