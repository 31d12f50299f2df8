// Which devices listen to which set of actions: in menus the pads of two players may mean different things.
#pragma once

#include "flixel/input/FlxInputDevice.h"
#include "flixel/input/actions/FlxActionSet.h"

namespace flixel::input::actions {

// One device, as somebody asks for it.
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

// What a device says of a button action: whether it can be used now, and whether it is.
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

  // The set that a device listens to from now on; ALL devices of a kind, or one.
  virtual void activate(int actionSet, FlxInputDevice device, int deviceID = FlxInputDeviceID::ALL);
  virtual int activeSet(FlxInputDevice device, int deviceID = FlxInputDeviceID::ALL);  // -1: none
  // Switches on the sets that some device listens to, and the others off.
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
