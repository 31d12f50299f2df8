#pragma once

#include "flixel/group/FlxTypedSpriteGroup.h"

namespace jivo::editors::ui {

// Ring that marks a position in the colour picker, filled with the colour there. To move it, move "selector".
class UIColorWheelSelector : public flixel::group::FlxTypedSpriteGroup {
 public:
  using Self = UIColorWheelSelector;
  void construct(double x, double y, Null<int> color = {});

  int curColor = -1;
  Ref<flixel::FlxSprite> selector;
  Ref<flixel::FlxSprite> colorCircle;

  void update(double elapsed) override;
};

}  // namespace jivo::editors::ui
