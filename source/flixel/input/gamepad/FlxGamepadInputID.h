// Buttons and sticks, named by their position on the controller, whatever label is printed on them.
#pragma once

#include "runtime/runtime.h"

// clang-format off
#define FLX_GAMEPAD_INPUTS(INPUT) \
  INPUT(A, 0) INPUT(B, 1) INPUT(X, 2) INPUT(Y, 3) INPUT(LEFT_SHOULDER, 4) INPUT(RIGHT_SHOULDER, 5) \
  INPUT(BACK, 6) INPUT(START, 7) INPUT(LEFT_STICK_CLICK, 8) INPUT(RIGHT_STICK_CLICK, 9) INPUT(GUIDE, 10) \
  INPUT(DPAD_UP, 11) INPUT(DPAD_DOWN, 12) INPUT(DPAD_LEFT, 13) INPUT(DPAD_RIGHT, 14) \
  INPUT(LEFT_TRIGGER_BUTTON, 15) INPUT(RIGHT_TRIGGER_BUTTON, 16) INPUT(LEFT_TRIGGER, 17) \
  INPUT(RIGHT_TRIGGER, 18) INPUT(LEFT_ANALOG_STICK, 19) INPUT(RIGHT_ANALOG_STICK, 20) INPUT(DPAD, 21) \
  INPUT(TILT_PITCH, 22) INPUT(TILT_ROLL, 23) INPUT(POINTER_X, 24) INPUT(POINTER_Y, 25) INPUT(EXTRA_0, 26) \
  INPUT(EXTRA_1, 27) INPUT(EXTRA_2, 28) INPUT(EXTRA_3, 29) INPUT(LEFT_STICK_DIGITAL_UP, 34) \
  INPUT(LEFT_STICK_DIGITAL_RIGHT, 35) INPUT(LEFT_STICK_DIGITAL_DOWN, 36) INPUT(LEFT_STICK_DIGITAL_LEFT, 37) \
  INPUT(RIGHT_STICK_DIGITAL_UP, 38) INPUT(RIGHT_STICK_DIGITAL_RIGHT, 39) INPUT(RIGHT_STICK_DIGITAL_DOWN, 40) \
  INPUT(RIGHT_STICK_DIGITAL_LEFT, 41)
// clang-format on

namespace flixel::input::gamepad {

// Gives each input a constant and a name, both generated from FLX_GAMEPAD_INPUTS. The IDs are
// plain integers, so they can be passed wherever a button number is expected. The two maps are
// filled at program start and translate between IDs and names.
struct FlxGamepadInputID : Abstract {
  // Stands for all buttons in a state query, as in FlxGamepad::anyButton(). It is negative, like
  // NONE, so that it can't collide with an input, whose IDs start at 0.
  static constexpr int ANY = -2;
  static constexpr int NONE = -1;
#define INPUT(name, id) static constexpr int name = id;
  // INPUT(A, 0) becomes "static constexpr int A = 0;".
  FLX_GAMEPAD_INPUTS(INPUT)
#undef INPUT
  static Map<String, int> fromStringMap;
  // Contains ANY and NONE too, as it is the reverse of fromStringMap.
  static Map<int, String> toStringMap;

  static int fromString(const String& name);  // case-insensitive; NONE for an unknown name
  HIDDEN static String toString(int ID) { return toStringMap.get(ID); }
};

}  // namespace flixel::input::gamepad
