/*
 * Assigns controllers to numbered FlxGamepad objects and keeps track of the first and the last
 * used one. Objects are never removed from pads_ before destroy(), only marked as disconnected, so
 * each query has to skip those. Connection events change the list, and update() moves all gamepads
 * on by one frame.
 */
#include "flixel/input/gamepad/FlxGamepadManager.h"

#include "lime/ui/Gamepad.h"

namespace flixel::input::gamepad {

using lime::ui::Gamepad;

void FlxGamepadManager::construct() {
  // Controllers that are already connected must be available to the first state.
  if (Gamepad::devices)
    for (auto [id, device] : Gamepad::devices) onConnect(device);
  if (Gamepad::onConnect) Gamepad::onConnect->add(Function(this, &FlxGamepadManager::onConnect));
}

void FlxGamepadManager::destroy() {
  // The listener is removed first, so that no controller can be added to a manager that is being
  // destroyed.
  if (Gamepad::onConnect) Gamepad::onConnect->remove(Function(this, &FlxGamepadManager::onConnect));
  for (auto& pad : pads_) pad->destroy();
  pads_.clear();
  firstActive = lastActive = nullptr;
}

void FlxGamepadManager::onConnect(const Ref<Gamepad>& device) {
  // Looks for the first disconnected gamepad. If 0 and 2 are connected and 1 isn't, the loop stops
  // at 1 and that object is used again. If all are connected, id equals the size, and the new
  // gamepad's number matches its index.
  size_t id = 0;
  while (id < pads_.size() && pads_[id]->connected) ++id;
  if (id == pads_.size()) pads_.push_back(make<FlxGamepad>(static_cast<int>(id), Ref<FlxGamepadManager>(this)));
  Ref<FlxGamepad> pad = pads_[id];
  pad->connect(device);
  // The order matters: findFirst() skips the gamepad only once it is disconnected, and the signal
  // comes last so that its listeners see the new firstActive and lastActive. Both are null if no
  // controller is left.
  device->onDisconnect->add([manager = Ref<FlxGamepadManager>(this), pad] {
    pad->disconnect();
    manager->findFirst();
    if (manager->lastActive == pad) manager->lastActive = manager->firstActive;
    manager->deviceDisconnected->dispatch(pad);
  });
  findFirst();
  deviceConnected->dispatch(pad);
}

void FlxGamepadManager::findFirst() {
  firstActive = nullptr;
  for (auto& pad : pads_)
    if (pad->connected && !firstActive) firstActive = pad;
}

Ref<FlxGamepad> FlxGamepadManager::getByID(int gamepadID) {
  bool known = gamepadID >= 0 && gamepadID < static_cast<int>(pads_.size());
  // Null also for a number whose controller is currently disconnected.
  return known && pads_[gamepadID]->connected ? pads_[gamepadID] : nullptr;
}

Array<Ref<FlxGamepad>> FlxGamepadManager::getActiveGamepads() {
  auto active = Array<Ref<FlxGamepad>>::make();
  for (auto& pad : pads_)
    if (pad->connected) active.push(pad);
  return active;
}

Array<int> FlxGamepadManager::getActiveGamepadIDs() {
  auto ids = Array<int>::make();
  for (auto& pad : pads_)
    if (pad->connected) ids.push(pad->id);
  return ids;
}

int FlxGamepadManager::get_numActiveGamepads() {
  int count = 0;
  for (auto& pad : pads_) count += pad->connected;
  return count;
}

bool FlxGamepadManager::anyHasState(int buttonID, int state) {
  for (auto& pad : pads_)
    if (pad->connected && pad->checkStatus(buttonID, state)) return true;
  return false;
}

bool FlxGamepadManager::anyInput() {
  for (auto& pad : pads_)
    if (pad->connected && pad->anyInput()) return true;
  return false;
}

void FlxGamepadManager::reset() {
  for (auto& pad : pads_) pad->reset();
}

void FlxGamepadManager::update() {
  for (auto& pad : pads_) {
    // Disconnected gamepads are updated too, so that their released buttons and axes don't stay in
    // the "just released" state. If several gamepads are used in the same frame, the one with the
    // highest number becomes lastActive.
    pad->update();
    // Slight stick movement doesn't make another gamepad the active one: a worn stick reports slight movement
    // constantly (drift).
    if (pad->connected && (pad->anyButton(FlxInputState::JUST_PRESSED) || (!lastActive && pad->anyInput())))
      lastActive = pad;
  }
}

}  // namespace flixel::input::gamepad
