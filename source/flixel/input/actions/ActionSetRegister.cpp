/*
 * Keeps a list of assignments from devices to action set indices and derives the sets' active
 * flags from it. Changing the list has no effect on the sets until update() runs, which overwrites
 * the flag of each set in the array.
 */
#include "flixel/input/actions/ActionSetRegister.h"

namespace flixel::input::actions {

void ActionSetRegister::activate(int actionSet, FlxInputDevice device, int deviceID) {
  // Old assignments go first, so a device has one entry at most. ALL also drops the entries of
  // single devices of that kind, while a single ID leaves an ALL entry in place as fallback.
  std::erase_if(active_, [&](const Active& one) {
    return one.device == device && (deviceID == FlxInputDeviceID::ALL || one.deviceID == deviceID);
  });
  if (actionSet >= 0) active_.push_back({device, deviceID, actionSet});
}

// A set that is assigned to this device takes precedence over a set for all devices.
int ActionSetRegister::activeSet(FlxInputDevice device, int deviceID) {
  int found = -1;
  for (const Active& one : active_) {
    if (one.device != device && one.device != FlxInputDevice::ALL) continue;
    if (one.deviceID == deviceID) return one.actionSet;
    // The search goes on, because a later entry may name this very device.
    if (one.deviceID == FlxInputDeviceID::ALL) found = one.actionSet;
  }
  return found;
}

void ActionSetRegister::update(const Array<Ref<FlxActionSet>>& sets) {
  for (int i = 0; i < sets.length(); ++i)
    if (Ref<FlxActionSet> set = sets[i])
      set->active = std::any_of(active_.begin(), active_.end(), [i](const Active& one) { return one.actionSet == i; });
}

}  // namespace flixel::input::actions
