// Assigns an action set to each input device, so that the gamepads of two players can trigger different actions.
#pragma once

#include "flixel/input/FlxInputDevice.h"
#include "flixel/input/actions/FlxActionSet.h"

namespace flixel::input::actions {

// Describes one input device.
class FlxInputDeviceObject : public Object {
 public:
  void construct(FlxInputDevice device = FlxInputDevice::UNKNOWN, int id = FlxInputDeviceID::FIRST_ACTIVE,
                 const String& model = "") {
    this->device = device;
    this->id = id;
    this->model = model;
  }
  FlxInputDevice device = FlxInputDevice::UNKNOWN;
  int id = FlxInputDeviceID::FIRST_ACTIVE;
  String model;
  String toString() override {
    return "{device: "_s + Value(static_cast<int>(device)).toString() + ", id: "_s + Value(id).toString() + "}"_s;
  }
};

// State of a digital (on/off) action. "active": whether it can be used now; "state": whether it is triggered.
class DigitalActionData : public Object {
 public:
  void construct(bool active = false, bool state = false) {
    this->active = active;
    this->state = state;
  }
  bool active = false;
  bool state = false;
};

class ActionSetRegister : public Object {
 public:
  using Self = ActionSetRegister;
  void construct() {}

  // Sets the action set of one device, or of all devices of a kind. -1 removes the assignment.
  virtual void activate(int actionSet, FlxInputDevice device, int deviceID = FlxInputDeviceID::ALL);
  virtual int activeSet(FlxInputDevice device, int deviceID = FlxInputDeviceID::ALL);  // -1: none
  // Activates the sets that are assigned to at least one device, and deactivates all other sets.
  virtual void update(const Array<Ref<FlxActionSet>>& sets);
  virtual void destroy() { active_.clear(); }

 private:
  struct Active {
    FlxInputDevice device;
    int deviceID, actionSet;
  };
  std::vector<Active> active_;
};

}  // namespace flixel::input::actions
