// Virtual gamepad on the screen, for players without a keyboard: D-pad on the left, up to four action buttons on the
// right.
#pragma once

#include "flixel/group/FlxTypedSpriteGroup.h"
#include "flixel/ui/FlxButton.h"

namespace flixel::ui {

struct FlxDPadMode : Abstract {
  static constexpr int NONE = 0, UP_DOWN = 1, LEFT_RIGHT = 2, UP_LEFT_RIGHT = 3, FULL = 4;
};

struct FlxActionMode : Abstract {
  static constexpr int NONE = 0, A = 1, A_B = 2, A_B_C = 3, A_B_X_Y = 4;
};

class FlxVirtualPad : public FlxTypedSpriteGroup {
 public:
  void construct(int dPad = FlxDPadMode::FULL, int action = FlxActionMode::A_B_C);

  // Null if the pad doesn't have this button.
  Ref<FlxButton> buttonA, buttonB, buttonC, buttonX, buttonY, buttonLeft, buttonUp, buttonRight, buttonDown;
  Ref<FlxSpriteGroup> dPad, actions;

  virtual Ref<FlxButton> createButton(double x, double y, int width, int height, const String& graphic,
                                      const Function& onClick = {});
  void destroy() override;
};

}  // namespace flixel::ui
