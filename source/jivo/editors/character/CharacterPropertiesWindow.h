#pragma once

#include "jivo/editors/ui/UIWindow.h"

namespace jivo::editors::ui {
class UIButton;
}

namespace jivo::editors::character {

// What the edited character is, in a few words.
class CharacterPropertiesWindow : public ui::UIWindow {
 public:
  using Self = CharacterPropertiesWindow;
  void construct();

  Ref<ui::UIButton> newButton;
  Ref<ui::UIButton> editButton;
  Ref<ui::UIText> characterInfo;  // written by the editor
};

}  // namespace jivo::editors::character
