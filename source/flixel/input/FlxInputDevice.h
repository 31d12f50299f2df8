#pragma once

#include "runtime/runtime.h"

namespace flixel::input {

enum class FlxInputDevice {
  UNKNOWN,
  MOUSE,
  MOUSE_WHEEL,
  KEYBOARD,
  GAMEPAD,
  STEAM_CONTROLLER,
  IFLXINPUT_OBJECT,
  OTHER,
  ALL,
  NONE
};

// Selects one of several devices of the same kind: the device's ID, or one of these constants.
struct FlxInputDeviceID : Abstract {
  static constexpr int ALL = -1;
  static constexpr int FIRST_ACTIVE = -2;
  static constexpr int NONE = -3;
};

}  // namespace flixel::input
