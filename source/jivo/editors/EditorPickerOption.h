#pragma once

#include "flixel/group/FlxTypedSpriteGroup.h"

namespace jivo::menus::ui {
class Alphabet;
}

namespace jivo::editors {

// A row of the list of editors. While it is selected, it also shows its icon and a highlight bar.
class EditorPickerOption : public flixel::group::FlxTypedSpriteGroup {
 public:
  using Self = EditorPickerOption;
  void construct(const String& name, int iconID, double height);

  Ref<FlxSprite> iconSpr;
  Ref<menus::ui::Alphabet> label;
  Ref<FlxSprite> selectionBG;
  bool selected = false;
  double selectionLerp = 0;  // moves smoothly to 1 if selected, else to 0
  double iconRotationCycle = 0;

  void update(double elapsed) override;
  virtual void flicker(const Function& callback);
};

}  // namespace jivo::editors
