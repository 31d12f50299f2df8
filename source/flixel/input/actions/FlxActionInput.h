// An input that can trigger an action: a button or axis of a device, and the state that it must be in.
//
// Devices are read once per frame. So an input has the same result for all callers in a frame, and can be shared by
// several actions.
#pragma once

#include "flixel/input/FlxInputDevice.h"
#include "flixel/input/FlxInputState.h"
#include "flixel/input/IFlxInput.h"

namespace flixel::input::actions {

class FlxAction;

struct FlxInputType : Abstract {
  static constexpr int DIGITAL = 0;
  static constexpr int ANALOG = 1;
};

// Detects a new frame: advance() is true for the first call after the input devices were read, so that a result is
// computed once per frame. Always true without a game.
class HIDDEN InputFrame {
 public:
  bool advance();

 private:
  int seen_ = -1;
};

class FlxActionInput : public Object {
 public:
  using Self = FlxActionInput;
  void construct(int inputType = FlxInputType::DIGITAL, FlxInputDevice device = FlxInputDevice::UNKNOWN,
                 int inputID = -1, int trigger = FlxInputState::JUST_PRESSED,
                 int deviceID = FlxInputDeviceID::FIRST_ACTIVE) {
    type = inputType;
    this->device = device;
    this->inputID = inputID;
    this->trigger = trigger;
    this->deviceID = deviceID;
  }

  int type = FlxInputType::DIGITAL;
  FlxInputDevice device = FlxInputDevice::UNKNOWN;
  int deviceID = FlxInputDeviceID::FIRST_ACTIVE;
  int inputID = -1;
  int trigger = FlxInputState::JUST_PRESSED;
  bool destroyed = false;

  virtual void update() {}
  virtual bool check(FlxAction* action = nullptr) { return (void)action, false; }
  virtual void destroy() { destroyed = true; }
};

}  // namespace flixel::input::actions
