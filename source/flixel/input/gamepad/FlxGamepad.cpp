/*
 * Turns the events of a controller into button states and axis positions. connect() subscribes to
 * the device, whose events arrive in button() and axis() at any time between two updates. Axis
 * positions are stored raw in axes_, and the dead zone is applied when they are read. update()
 * then records which axes are outside the dead zone, and checkAxis() compares the last two of
 * these records.
 */
#include "flixel/input/gamepad/FlxGamepad.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/input/gamepad/FlxGamepadManager.h"
#include "lime/ui/Gamepad.h"

namespace flixel::input::gamepad {

using ID = FlxGamepadInputID;

// Defined here because the header of the lists only declares FlxGamepad and can't call its
// methods.
bool lists::FlxGamepadAnalogStateList::check(int axis) { return gamepad_ && gamepad_->checkAxis(axis, status_); }
double lists::FlxGamepadAnalogValueList::value(int axis) { return gamepad_ ? gamepad_->getAxis(axis) : 0; }

void FlxGamepad::construct(int id, const Ref<FlxGamepadManager>&, const String& name) {
  this->id = id;
  this->name = name;
  Ref<FlxButtons> self(this);
  pressed = make<lists::FlxGamepadButtonList>(FlxInputState::PRESSED, self);
  released = make<lists::FlxGamepadButtonList>(FlxInputState::RELEASED, self);
  justPressed = make<lists::FlxGamepadButtonList>(FlxInputState::JUST_PRESSED, self);
  justReleased = make<lists::FlxGamepadButtonList>(FlxInputState::JUST_RELEASED, self);
  analog = make<lists::FlxGamepadAnalogList>(Ref<FlxGamepad>(this));
}

void FlxGamepad::connect(const Ref<lime::ui::Gamepad>& device) {
  device_ = device;
  connected = true;
  name = device->name;
  // Chosen anew on each connection, since another model may take over this object. This replaces a
  // mapping that the game assigned before.
  mapping = mappings::FlxGamepadMapping::forDevice(name);
  device->onButtonDown->add([pad = Ref<FlxGamepad>(this)](int code) { pad->button(code, true); });
  device->onButtonUp->add([pad = Ref<FlxGamepad>(this)](int code) { pad->button(code, false); });
  device->onAxisMove->add(Function(this, &FlxGamepad::axis));
}

void FlxGamepad::disconnect() {
  device_ = nullptr;
  connected = false;
  // No more events will come from the device, so a stick that was held would otherwise keep its
  // last position. The next update() records the axis as back at rest, and checkAxis() then
  // reports JUST_RELEASED.
  std::fill(std::begin(axes_), std::end(axes_), 0.0);
  releaseButtons();
}

void FlxGamepad::button(int limeButton, bool down) {
  if (mapping) setButton(mapping->getID(limeButton), down);
}

void FlxGamepad::axis(int limeAxis, double value) {
  // Guards both axes_ and the table below, which has one row for each of the six axes.
  if (limeAxis < 0 || limeAxis >= static_cast<int>(std::size(axes_))) return;
  axes_[limeAxis] = value;
  // Each row holds the button for the negative and for the positive direction. For example, -0.7
  // on axis 0 passes 0.7 to the left button, which is pressed, and -0.7 to the right button, which
  // is released. Triggers have no negative direction.
  static constexpr int buttons[][2] = {{ID::LEFT_STICK_DIGITAL_LEFT, ID::LEFT_STICK_DIGITAL_RIGHT},
                                       {ID::LEFT_STICK_DIGITAL_UP, ID::LEFT_STICK_DIGITAL_DOWN},
                                       {ID::RIGHT_STICK_DIGITAL_LEFT, ID::RIGHT_STICK_DIGITAL_RIGHT},
                                       {ID::RIGHT_STICK_DIGITAL_UP, ID::RIGHT_STICK_DIGITAL_DOWN},
                                       {ID::NONE, ID::LEFT_TRIGGER},
                                       {ID::NONE, ID::RIGHT_TRIGGER}};
  setAxisButton(buttons[limeAxis][0], -value);
  setAxisButton(buttons[limeAxis][1], value);
  // A trigger has two IDs, and both must follow it.
  if (limeAxis >= 4) setAxisButton(limeAxis == 4 ? ID::LEFT_TRIGGER_BUTTON : ID::RIGHT_TRIGGER_BUTTON, value);
}

// Hysteresis: presses the button from 0.5 on, but releases it below 0.4, so that a shaking hand doesn't press it again.
void FlxGamepad::setAxisButton(int ID, double value) {
  // From 0.4 up to 0.5 neither branch runs and the button keeps its state: 0.45 stays pressed when
  // coming from 0.6, and stays released when coming from 0.2.
  if (value >= 0.5)
    setButton(ID, true);
  else if (value < 0.4)
    setButton(ID, false);
}

double FlxGamepad::getAxis(int axisID) {
  if (axisID < 0 || axisID >= static_cast<int>(std::size(axes_))) return 0;
  double zone = deadZone;
  if (FlxG::gamepads && FlxG::gamepads->globalDeadZone.value) zone = *FlxG::gamepads->globalDeadZone.value;
  // The position isn't rescaled outside the dead zone. With a zone of 0.15, 0.15 gives 0 but 0.16
  // gives 0.16.
  return std::fabs(axes_[axisID]) > zone ? axes_[axisID] : 0;
}

// Any ID other than RIGHT_ANALOG_STICK reads the left stick.
double FlxGamepad::getXAxis(int axesButtonID) { return getAxis(axesButtonID == ID::RIGHT_ANALOG_STICK ? 2 : 0); }
double FlxGamepad::getYAxis(int axesButtonID) { return getAxis(axesButtonID == ID::RIGHT_ANALOG_STICK ? 3 : 1); }
Ref<math::FlxBasePoint> FlxGamepad::getAnalogAxes(int axesButtonID) {
  return math::FlxPoint::get(getXAxis(axesButtonID), getYAxis(axesButtonID));
}

bool FlxGamepad::anyInput() {
  if (anyButton()) return true;
  for (int axis = 0; axis < static_cast<int>(std::size(axes_)); ++axis)
    if (getAxis(axis) != 0) return true;
  return false;
}

// Affects only the buttons. The axis positions stay, because the device reports an axis when it
// moves, not when it is held.
void FlxGamepad::reset() { resetButtons(); }
void FlxGamepad::update() {
  updateButtons();
  for (int axis = 0; axis < static_cast<int>(std::size(axes_)); ++axis) {
    // The old record must be saved before it is overwritten. A second update() in the same frame
    // would make both records equal and lose the "just moved" state.
    movedBefore_[axis] = moved_[axis];
    moved_[axis] = getAxis(axis) != 0;
  }
}

bool FlxGamepad::checkAxis(int axisID, int status) {
  // An unknown axis is false for each status, even for RELEASED.
  if (axisID < 0 || axisID >= static_cast<int>(std::size(axes_))) return false;
  const bool now = moved_[axisID], before = movedBefore_[axisID];
  // If a stick goes from 0.1 to 0.3 with a dead zone of 0.15, the next update() gives now = true
  // and before = false. JUST_PRESSED and PRESSED are then both true, and one update later only
  // PRESSED is.
  switch (status) {
    case FlxInputState::JUST_PRESSED: return now && !before;
    case FlxInputState::JUST_RELEASED: return before && !now;
    case FlxInputState::PRESSED: return now;
    default: return !now;
  }
}
void FlxGamepad::destroy() { disconnect(); }

}  // namespace flixel::input::gamepad
