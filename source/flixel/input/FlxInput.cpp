/*
 * Turns a device's reports into one state per frame: press() and release() only set flags, and
 * update() derives "current" from them and from the previous state.
 */
#include "flixel/input/FlxInput.h"

namespace flixel::input {

void FlxInput::press() {
  if (down_) return;  // ignores key repeat
  down_ = pressed_ = true;
}

void FlxInput::release() { down_ = false; }

void FlxInput::update() {
  bool held = current > 0;
  // Tested before down_, which is false again after a quick tap.
  if (pressed_)
    current = FlxInputState::JUST_PRESSED;
  else if (down_)
    current = FlxInputState::PRESSED;
  else
    current = held ? FlxInputState::JUST_RELEASED : FlxInputState::RELEASED;
  // From the next update on, a held button is PRESSED.
  pressed_ = false;
}

void FlxInput::reset() {
  down_ = false;
  forgetPress();
}

void FlxInput::forgetPress() {
  pressed_ = false;
  current = FlxInputState::RELEASED;
}

bool FlxInput::hasState(int state) const {
  switch (state) {
    case FlxInputState::PRESSED: return current > 0;
    case FlxInputState::RELEASED: return current <= 0;
    default: return current == state;
  }
}

}  // namespace flixel::input
