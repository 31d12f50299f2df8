/*
 * Extends an input with the place and time of its last press, which update() stores and uses for a
 * swipe on release.
 */
#pragma once

#include "flixel/input/FlxInput.h"
#include "flixel/math/FlxPoint.h"

namespace flixel::input::mouse {

struct FlxMouseButtonID : Abstract {
  static constexpr int LEFT = -1;
  static constexpr int MIDDLE = -2;
  static constexpr int RIGHT = -3;
};

class FlxMouseButton : public FlxInput {
 public:
  using Self = FlxMouseButton;
  Ref<math::FlxBasePoint> justPressedPosition = math::FlxPoint::get();  // in the view of FlxG.camera
  // -1 until update() has seen a press.
  int justPressedTimeInTicks = -1;

  void update() override;
  void destroy() {}
};

}  // namespace flixel::input::mouse
