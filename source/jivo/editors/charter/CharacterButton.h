// Row in the list of a strum line's characters: icon, name and a button that removes it.
#pragma once

#include "jivo/editors/ui/UIButton.h"

namespace jivo::game {
class HealthIcon;
}
namespace jivo::editors::ui {
class UIAutoCompleteTextBox;
class UIButtonList;
}  // namespace jivo::editors::ui

namespace jivo::editors::charter {

class CharacterButton : public ui::UIButton {
 public:
  using Self = CharacterButton;
  void construct(double x, double y, const String& char_, const Array<String>& charFileList,
                 const Ref<ui::UIButtonList>& parent);

  Ref<game::HealthIcon> charIcon;
  Ref<ui::UIAutoCompleteTextBox> textBox;
  Ref<ui::UIButton> deleteButton;
  Ref<flixel::FlxSprite> deleteIcon;

  void update(double elapsed) override;

 protected:
  void fill(const String& character, const Array<String>& known, const Ref<ui::UIButtonList>& parent, double iconSize);
  void arrange(double margin, double gap);

 private:
  void showIcon(const String& character);
};

}  // namespace jivo::editors::charter
