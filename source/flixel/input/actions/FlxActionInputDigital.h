// Digital (on/off) inputs of actions: keys, buttons and the mouse wheel.
#pragma once

#include "flixel/input/actions/FlxActionInput.h"

namespace flixel::input::actions {

class FlxActionInputDigital : public FlxActionInput {
 public:
  void construct(FlxInputDevice device = FlxInputDevice::UNKNOWN, int inputID = -1,
                 int trigger = FlxInputState::JUST_PRESSED, int deviceID = FlxInputDeviceID::FIRST_ACTIVE) {
    FlxActionInput::construct(FlxInputType::DIGITAL, device, inputID, trigger, deviceID);
  }
};

class FlxActionInputDigitalKeyboard : public FlxActionInputDigital {
 public:
  void construct(int key = -1, int trigger = FlxInputState::JUST_PRESSED) {
    FlxActionInputDigital::construct(FlxInputDevice::KEYBOARD, key, trigger);
  }
  bool check(FlxAction* action = nullptr) override;
};

class FlxActionInputDigitalGamepad : public FlxActionInputDigital {
 public:
  // "gamepadID" is a gamepad's number, FIRST_ACTIVE, or ALL for any gamepad.
  void construct(int inputID = -1, int trigger = FlxInputState::JUST_PRESSED,
                 int gamepadID = FlxInputDeviceID::FIRST_ACTIVE) {
    FlxActionInputDigital::construct(FlxInputDevice::GAMEPAD, inputID, trigger, gamepadID);
  }
  bool check(FlxAction* action = nullptr) override;
};

class FlxActionInputDigitalMouse : public FlxActionInputDigital {
 public:
  void construct(int buttonID = -1, int trigger = FlxInputState::JUST_PRESSED) {
    FlxActionInputDigital::construct(FlxInputDevice::MOUSE, buttonID, trigger);
  }
  bool check(FlxAction* action = nullptr) override;
};

class FlxActionInputDigitalMouseWheel : public FlxActionInputDigital {
 public:
  // The wheel acts as a button, which is held while the wheel turns up ("positive" is true) or down (false).
  void construct(bool positive = true, int trigger = FlxInputState::JUST_PRESSED) {
    FlxActionInputDigital::construct(FlxInputDevice::MOUSE_WHEEL, positive ? 1 : -1, trigger);
  }
  void update() override;
  bool check(FlxAction* action = nullptr) override;

 private:
  bool turning_ = false, before_ = false;
  InputFrame frame_;
};

// Any object that implements IFlxInput, such as the "input" of an on-screen button.
class FlxActionInputDigitalIFlxInput : public FlxActionInputDigital {
 public:
  void construct(const Ref<Object>& input = {}, int trigger = FlxInputState::JUST_PRESSED) {
    FlxActionInputDigital::construct(FlxInputDevice::IFLXINPUT_OBJECT, -1, trigger);
    input_ = input;
  }
  bool check(FlxAction* action = nullptr) override;
  void destroy() override;

 private:
  Ref<Object> input_;
};

}  // namespace flixel::input::actions
