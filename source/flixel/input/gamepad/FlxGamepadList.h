// A gamepad's buttons by name, and the positions of its sticks and triggers.
#pragma once

#include "flixel/input/FlxBaseKeyList.h"
#include "flixel/input/gamepad/FlxGamepadInputID.h"

namespace flixel::input::gamepad {

class FlxGamepad;

namespace lists {

// Base class of all button lists of a gamepad.
class FlxBaseGamepadList : public FlxBaseKeyList {};

class FlxGamepadButtonList : public FlxBaseGamepadList {
 public:
  using Self = FlxGamepadButtonList;
#define INPUT(name, id)        \
  PROPERTY_READER(bool, name); \
  bool get_##name() { return check(id); }
  FLX_GAMEPAD_INPUTS(INPUT)
#undef INPUT
};

// Positions of the sticks (-1 to 1; right and down are positive) and triggers (0 to 1). Within the dead zone all are 0.
class FlxGamepadAnalogValueList : public Object {
 public:
  using Self = FlxGamepadAnalogValueList;
  void construct(const Ref<FlxGamepad>& gamepad = {}) { gamepad_ = gamepad; }
#define AXIS(name, id)           \
  PROPERTY_READER(double, name); \
  double get_##name() { return value(id); }
  AXIS(LEFT_STICK_X, 0)
  AXIS(LEFT_STICK_Y, 1)
  AXIS(RIGHT_STICK_X, 2)
  AXIS(RIGHT_STICK_Y, 3)
  AXIS(LEFT_TRIGGER, 4)
  AXIS(RIGHT_TRIGGER, 5)
#undef AXIS

 private:
  double value(int axis);
  Ref<FlxGamepad> gamepad_;
};

// Whether each stick or trigger is outside its dead zone, or has just left or re-entered it.
class FlxGamepadAnalogStateList : public Object {
 public:
  using Self = FlxGamepadAnalogStateList;
  void construct(int status = FlxInputState::PRESSED, const Ref<FlxGamepad>& gamepad = {}) {
    status_ = status;
    gamepad_ = gamepad;
  }
  PROPERTY_READER(bool, LEFT_STICK);
  PROPERTY_READER(bool, RIGHT_STICK);
#define AXIS(name, id)         \
  PROPERTY_READER(bool, name); \
  bool get_##name() { return check(id); }
  AXIS(LEFT_STICK_X, 0)
  AXIS(LEFT_STICK_Y, 1)
  AXIS(RIGHT_STICK_X, 2)
  AXIS(RIGHT_STICK_Y, 3)
  AXIS(LEFT_TRIGGER, 4)
  AXIS(RIGHT_TRIGGER, 5)
#undef AXIS
  bool get_LEFT_STICK() { return check(0) || check(1); }
  bool get_RIGHT_STICK() { return check(2) || check(3); }

 private:
  bool check(int axis);
  int status_ = 0;
  Ref<FlxGamepad> gamepad_;
};

// Tilt and pointer position of the controller. Always 0, because no supported controller reports them.
class FlxGamepadMotionValueList : public Object {
 public:
  void construct(const Ref<FlxGamepad>& = {}) {}
  static constexpr double TILT_PITCH = 0, TILT_ROLL = 0;
};
class FlxGamepadPointerValueList : public Object {
 public:
  void construct(const Ref<FlxGamepad>& = {}) {}
  static constexpr double X = 0, Y = 0;
};

class FlxGamepadAnalogList : public Object {
 public:
  void construct(const Ref<FlxGamepad>& gamepad = {}) {
    value = make<FlxGamepadAnalogValueList>(gamepad);
    moved = make<FlxGamepadAnalogStateList>(FlxInputState::PRESSED, gamepad);
    justMoved = make<FlxGamepadAnalogStateList>(FlxInputState::JUST_PRESSED, gamepad);
    justReleased = make<FlxGamepadAnalogStateList>(FlxInputState::JUST_RELEASED, gamepad);
    released = make<FlxGamepadAnalogStateList>(FlxInputState::RELEASED, gamepad);
  }
  Ref<FlxGamepadAnalogValueList> value;
  Ref<FlxGamepadAnalogStateList> moved, justMoved, justReleased, released;
};

}  // namespace lists
}  // namespace flixel::input::gamepad
