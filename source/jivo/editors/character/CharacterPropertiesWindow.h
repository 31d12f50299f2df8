#pragma once

#include "jivo/editors/ui/UIWindow.h"

namespace jivo::editors::ui {
class UIButton;
}

namespace jivo::editors::character {

// Panel with a summary of the edited character, and a button that opens its properties.
class CharacterPropertiesWindow : public ui::UIWindow {
 public:
  using Self = CharacterPropertiesWindow;
  void construct();

  Ref<ui::UIButton> newButton;
  Ref<ui::UIButton> editButton;
  Ref<ui::UIText> characterInfo;  // the summary; updated by CharacterEditor
};

}  // namespace jivo::editors::character
