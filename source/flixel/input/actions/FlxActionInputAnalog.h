// Analog inputs of actions: gamepad sticks and triggers, mouse position and mouse movement. The argument "trigger" is
// the FlxAnalogState in which the input makes its action true.
#pragma once

#include "flixel/input/actions/FlxActionInput.h"
#include "flixel/math/FlxPoint.h"

namespace flixel::input::actions {

struct FlxAnalogState : Abstract {
  static constexpr int JUST_STOPPED = -1;
  static constexpr int STOPPED = 0;
  static constexpr int MOVED = 1;
  static constexpr int JUST_MOVED = 2;
};

struct FlxAnalogAxis : Abstract {
  static constexpr int X = 0;
  static constexpr int Y = 1;
  static constexpr int BOTH = 2;
  static constexpr int EITHER = 3;
};

class FlxActionInputAnalog : public FlxActionInput {
 public:
  using Self = FlxActionInputAnalog;
  void construct(FlxInputDevice device = FlxInputDevice::UNKNOWN, int inputID = -1, int trigger = FlxAnalogState::MOVED,
                 int axis = FlxAnalogAxis::EITHER, int deviceID = FlxInputDeviceID::FIRST_ACTIVE) {
    FlxActionInput::construct(FlxInputType::ANALOG, device, inputID, trigger, deviceID);
    this->axis = axis;
  }

  int axis = FlxAnalogAxis::EITHER;
  double x = 0, y = 0;
  PROPERTY_READER(bool, justMoved);
  PROPERTY_READER(bool, moved);
  PROPERTY_READER(bool, justStopped);
  PROPERTY_READER(bool, stopped);
  bool check(FlxAction* action = nullptr) override;
  bool get_justMoved() { return moving() && !wasMoving_; }
  bool get_moved() { return moving(); }
  bool get_justStopped() { return !moving() && wasMoving_; }
  bool get_stopped() { return !moving(); }

 protected:
  // True for the first call in a frame: then update() has to read the values again.
  bool consumeNewFrame();

  virtual bool moving() const;

 private:
  bool wasMoving_ = false;
  InputFrame frame_;
};

class FlxActionInputAnalogGamepad : public FlxActionInputAnalog {
 public:
  // "inputID" is a FlxGamepadInputID: a stick, LEFT_TRIGGER or RIGHT_TRIGGER.
  void construct(int inputID = -1, int trigger = FlxAnalogState::MOVED, int axis = FlxAnalogAxis::EITHER,
                 int gamepadID = FlxInputDeviceID::FIRST_ACTIVE) {
    FlxActionInputAnalog::construct(FlxInputDevice::GAMEPAD, inputID, trigger, axis, gamepadID);
  }
  void update() override;
};

class FlxActionInputAnalogMousePosition : public FlxActionInputAnalog {
 public:
  void construct(int trigger = FlxAnalogState::MOVED, int axis = FlxAnalogAxis::EITHER) {
    FlxActionInputAnalog::construct(FlxInputDevice::MOUSE, -1, trigger, axis);
  }
  void update() override;

 protected:
  bool moving() const override;  // compares with the position in the previous frame

 private:
  double lastX_ = 0, lastY_ = 0;
};

class FlxActionInputAnalogMouseMotion : public FlxActionInputAnalog {
 public:
  // "x" and "y" are 1 for a movement of "pixelsPerUnit" pixels in one frame. Values up to "deadZone" count as 0.
  void construct(int trigger = FlxAnalogState::MOVED, int axis = FlxAnalogAxis::EITHER, int pixelsPerUnit = 10,
                 double deadZone = 0.1, bool invertY = false, bool invertX = false) {
    FlxActionInputAnalog::construct(FlxInputDevice::MOUSE, -1, trigger, axis);
    pixelsPerUnit_ = pixelsPerUnit > 0 ? pixelsPerUnit : 1;
    deadZone_ = deadZone;
    signX_ = invertX ? -1 : 1;
    signY_ = invertY ? -1 : 1;
  }
  void update() override;

 protected:
  virtual bool counts() { return true; }

 private:
  double pixelsPerUnit_ = 10, deadZone_ = 0.1;
  int signX_ = 1, signY_ = 1;
};

// Mouse movement while a button is held.
class FlxActionInputAnalogClickAndDragMouseMotion : public FlxActionInputAnalogMouseMotion {
 public:
  void construct(int buttonID = -1, int trigger = FlxAnalogState::MOVED, int axis = FlxAnalogAxis::EITHER,
                 int pixelsPerUnit = 10, double deadZone = 0.1, bool invertY = false, bool invertX = false) {
    FlxActionInputAnalogMouseMotion::construct(trigger, axis, pixelsPerUnit, deadZone, invertY, invertX);
    inputID = buttonID;
  }

 protected:
  bool counts() override;
};

}  // namespace flixel::input::actions
