/*
 * Reads keyboard, mouse and gamepads on behalf of actions. update() takes a sample and check()
 * compares it with the wanted trigger, so update() has to come first in a frame. Keys and buttons
 * are looked up directly in check(), while the wheel and the analog inputs keep their own previous
 * state to detect a start or stop. InputFrame limits their sampling to once per frame, so that a
 * second action sharing the input doesn't overwrite that state.
 */
#include "flixel/input/actions/FlxActionInput.h"

#include <cmath>
#include <utility>

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/input/actions/FlxActionInputAnalog.h"
#include "flixel/input/actions/FlxActionInputDigital.h"
#include "flixel/input/gamepad/FlxGamepadManager.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"

namespace flixel::input::actions {

using gamepad::FlxGamepad;

namespace {

// Null without a gamepad manager. ALL isn't resolved here, so callers handle it themselves.
Ref<FlxGamepad> padOf(int deviceID) {
  if (!FlxG::gamepads) return nullptr;
  return deviceID == FlxInputDeviceID::FIRST_ACTIVE ? FlxG::gamepads->firstActive : FlxG::gamepads->getByID(deviceID);
}

FlxInput* mouseButton(int ID) { return FlxG::mouse ? FlxG::mouse->button(ID) : nullptr; }

// If only x moves, X and EITHER give true, Y and BOTH false. Unknown values act as EITHER.
bool wanted(int axis, bool movesX, bool movesY) {
  switch (axis) {
    case FlxAnalogAxis::X: return movesX;
    case FlxAnalogAxis::Y: return movesY;
    case FlxAnalogAxis::BOTH: return movesX && movesY;
    default: return movesX || movesY;
  }
}

}  // namespace

bool InputFrame::advance() {
  const int reads = FlxG::game ? FlxG::game->inputReads : 0;
  // Compares and stores in one step: with 7 seen and 8 reads the first call returns true and keeps
  // 8, and the next call returns false.
  return std::exchange(seen_, reads) != reads || !FlxG::game;
}

// An unbound input has the key code NONE and must never match: the keyboard's checkStatus() would return true for NONE
// while no key is in the given state.
bool FlxActionInputDigitalKeyboard::check(FlxAction*) {
  return FlxG::keys && inputID != keyboard::FlxKey::NONE && FlxG::keys->checkStatus(inputID, trigger);
}

bool FlxActionInputDigitalGamepad::check(FlxAction*) {
  if (inputID == gamepad::FlxGamepadInputID::NONE) return false;
  if (deviceID == FlxInputDeviceID::ALL) return FlxG::gamepads && FlxG::gamepads->anyHasState(inputID, trigger);
  Ref<FlxGamepad> pad = padOf(deviceID);
  return pad && pad->checkStatus(inputID, trigger);
}

bool FlxActionInputDigitalMouse::check(FlxAction*) {
  FlxInput* button = mouseButton(inputID);
  return button && button->hasState(trigger);
}

void FlxActionInputDigitalMouseWheel::update() {
  if (!frame_.advance()) return;
  // Has to be saved before the new reading, or JUST_PRESSED and JUST_RELEASED would never match.
  before_ = turning_;
  // inputID is 1 or -1, so a wheel value of -2 counts for the downward input (-2 * -1 = 2). At 0
  // neither direction is turning.
  turning_ = FlxG::mouse && FlxG::mouse->wheel * inputID > 0;
}

bool FlxActionInputDigitalMouseWheel::check(FlxAction*) {
  switch (trigger) {
    case FlxInputState::PRESSED: return turning_;
    case FlxInputState::RELEASED: return !turning_;
    case FlxInputState::JUST_PRESSED: return turning_ && !before_;
    default: return !turning_ && before_;
  }
}

bool FlxActionInputDigitalIFlxInput::check(FlxAction*) {
  // If the object is null or doesn't implement IFlxInput, no trigger matches, not even RELEASED.
  auto* input = dynamic_cast<IFlxInput*>(input_.get());
  if (!input) return false;
  switch (trigger) {
    case FlxInputState::PRESSED: return input->get_pressed();
    case FlxInputState::RELEASED: return input->get_released();
    case FlxInputState::JUST_PRESSED: return input->get_justPressed();
    default: return input->get_justReleased();
  }
}

void FlxActionInputDigitalIFlxInput::destroy() {
  FlxActionInputDigital::destroy();
  input_ = nullptr;
}

bool FlxActionInputAnalog::moving() const { return wanted(axis, x != 0, y != 0); }

bool FlxActionInputAnalog::consumeNewFrame() {
  if (!frame_.advance()) return false;
  // Must run before the caller overwrites x and y, as moving() still describes the previous frame
  // here. It is virtual, so the mouse position applies its own comparison.
  wasMoving_ = moving();
  return true;
}

bool FlxActionInputAnalog::check(FlxAction*) {
  switch (trigger) {
    case FlxAnalogState::MOVED: return get_moved();
    case FlxAnalogState::STOPPED: return get_stopped();
    case FlxAnalogState::JUST_MOVED: return get_justMoved();
    default: return get_justStopped();
  }
}

void FlxActionInputAnalogGamepad::update() {
  if (!consumeNewFrame()) return;
  Ref<FlxGamepad> pad = padOf(deviceID);
  // ALL means the gamepad used last, since the values of several pads aren't combined.
  if (deviceID == FlxInputDeviceID::ALL && FlxG::gamepads) pad = FlxG::gamepads->lastActive;
  using ID = gamepad::FlxGamepadInputID;
  // Triggers have a single value, which goes to x while y stays 0. They therefore never count as
  // moving with the axis Y or BOTH.
  bool trigger = inputID == ID::LEFT_TRIGGER || inputID == ID::RIGHT_TRIGGER;
  x = !pad ? 0 : trigger ? pad->getAxis(inputID == ID::LEFT_TRIGGER ? 4 : 5) : pad->getXAxis(inputID);
  y = !pad || trigger ? 0 : pad->getYAxis(inputID);
}

void FlxActionInputAnalogMousePosition::update() {
  if (!consumeNewFrame() || !FlxG::mouse) return;
  // Shifts the old position into lastX_: going from 100 to 104 leaves 100 there, and moving() sees
  // the difference.
  lastX_ = std::exchange(x, FlxG::mouse->screenX);
  lastY_ = std::exchange(y, FlxG::mouse->screenY);
}

bool FlxActionInputAnalogMousePosition::moving() const { return wanted(axis, x != lastX_, y != lastY_); }

void FlxActionInputAnalogMouseMotion::update() {
  if (!consumeNewFrame()) return;
  // Reset before the early return, so that the motion stops as soon as a drag's button is
  // released.
  x = y = 0;
  if (!FlxG::mouse || !counts()) return;
  // With 10 pixels per unit, 25 pixels give 2.5. One pixel gives 0.1, which doesn't exceed a dead
  // zone of 0.1, so x stays 0. Each axis is tested on its own.
  double dx = FlxG::mouse->get_deltaScreenX() / pixelsPerUnit_ * signX_;
  double dy = FlxG::mouse->get_deltaScreenY() / pixelsPerUnit_ * signY_;
  if (std::fabs(dx) > deadZone_) x = dx;
  if (std::fabs(dy) > deadZone_) y = dy;
}

bool FlxActionInputAnalogClickAndDragMouseMotion::counts() {
  FlxInput* button = mouseButton(inputID);
  return button && button->get_pressed();
}

}  // namespace flixel::input::actions
