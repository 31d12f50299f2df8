#pragma once

#include "jivo/editors/ui/UISubstateWindow.h"

namespace flixel {
class FlxSprite;
}
namespace jivo::editors::ui {
class UIButton;
class UIButtonList;
class UICheckbox;
class UIColorwheel;
class UINumericStepper;
class UITextBox;
}  // namespace jivo::editors::ui
namespace jivo::game {
class Character;
}

namespace jivo::editors::character {

// Dialog for all properties of a character except its animations. It doesn't modify the character: "onSave" gets new
// XML for its file.
class CharacterInfoScreen : public ui::UISubstateWindow {
 public:
  using Self = CharacterInfoScreen;
  void construct(const Ref<game::Character>& character, const Function& onSave = {});

  Ref<game::Character> character;
  Ref<ui::UITextBox> spriteTextBox;
  Ref<ui::UITextBox> iconTextBox;
  Ref<flixel::FlxSprite> iconSprite;
  Ref<ui::UITextBox> gameOverCharTextBox;
  Ref<ui::UICheckbox> antialiasingCheckbox;
  Ref<ui::UICheckbox> flipXCheckbox;
  Ref<ui::UIColorwheel> iconColorWheel;
  Ref<ui::UINumericStepper> positionXStepper;
  Ref<ui::UINumericStepper> positionYStepper;
  Ref<ui::UINumericStepper> cameraXStepper;
  Ref<ui::UINumericStepper> cameraYStepper;
  Ref<ui::UINumericStepper> scaleStepper;
  Ref<ui::UINumericStepper> singTimeStepper;
  Ref<ui::UIButtonList> customPropertiesButtonList;
  Ref<ui::UICheckbox> isPlayerCheckbox;
  Ref<ui::UIButton> saveButton;
  Ref<ui::UIButton> closeButton;
  Function onSave;  // called with (xml), or with null if the dialog was closed without saving

  void create() override;
  virtual void updateIcon(const String& icon);
  virtual void saveCharacterInfo();

 private:
  void addSpriteFields(double x, double y);
  void addCharacterFields(double x, double y);
  void addButtons();
  Ref<ui::UICheckbox> addCheckbox(double x, double y, const char* text, bool checked, const char* label);
  Ref<ui::UINumericStepper> addNumber(double x, double y, double value, int width, const char* label = nullptr);
};

}  // namespace jivo::editors::character
