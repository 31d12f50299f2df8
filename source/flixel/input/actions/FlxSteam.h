// Stubs for Steam controllers, which the engine doesn't support. They exist for mods that use these names, and report
// that no controller is connected.
#pragma once

#include "flixel/input/actions/FlxActionInputAnalog.h"
#include "flixel/input/actions/FlxActionInputDigital.h"

namespace flixel::input::actions {

// Answers each query as if nothing were plugged in: the updater counts no controllers and returns
// none, and the two input classes never trigger. The inputs still hand their settings to their
// base classes, so they are constructed like inputs of other devices.
class FlxSteamControllerMetadata : public Object {
 public:
  void construct(int handle = -1) { this->handle = handle; }
  int handle = -1;  // -1: no controller
  int actionSet = -1;
  bool active = false;
  bool connected = false;
};

class FlxSteamUpdater : public Object {
 public:
  void construct() {}
  virtual void update() {}
  // Null for each index, which matches the count of 0 below. Callers must test the result.
  virtual Ref<FlxSteamControllerMetadata> getController(int) { return nullptr; }
  int getNumControllers() { return 0; }
};

class FlxActionInputDigitalSteam : public FlxActionInputDigital {
 public:
  void construct(int actionHandle = -1, int trigger = FlxInputState::JUST_PRESSED,
                 int deviceHandle = FlxInputDeviceID::FIRST_ACTIVE) {
    FlxActionInputDigital::construct(FlxInputDevice::STEAM_CONTROLLER, actionHandle, trigger, deviceHandle);
  }
  // False whatever the trigger is, so this input never sets off its action.
  bool check(FlxAction* = nullptr) override { return false; }
};

class FlxActionInputAnalogSteam : public FlxActionInputAnalog {
 public:
  void construct(int actionHandle = -1, int trigger = FlxAnalogState::MOVED, int axis = FlxAnalogAxis::EITHER,
                 int deviceHandle = FlxInputDeviceID::FIRST_ACTIVE) {
    FlxActionInputAnalog::construct(FlxInputDevice::STEAM_CONTROLLER, actionHandle, trigger, axis, deviceHandle);
  }
  // False even for a trigger that asks for a stick at rest.
  bool check(FlxAction* = nullptr) override { return false; }
};

}  // namespace flixel::input::actions
