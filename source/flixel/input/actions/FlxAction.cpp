/*
 * Evaluates actions from their bound inputs, once per frame, and creates the inputs that the add
 * methods of digital and analog actions bind. check() updates the inputs, takes the first one that
 * matches, hands it to matched() and then runs the callback. An analog action uses matched() to
 * copy the values of that input, so its x and y belong to the same frame as the result.
 */
#include "flixel/input/actions/FlxAction.h"

#include "flixel/input/actions/FlxActionAnalog.h"
#include "flixel/input/actions/FlxActionDigital.h"
#include "flixel/input/actions/FlxActionInputAnalog.h"
#include "flixel/input/actions/FlxActionInputDigital.h"

namespace flixel::input::actions {

bool FlxAction::check() {
  if (!frame_.advance()) return _check;
  _check = false;
  // Clears what a subclass kept from the last frame; otherwise an analog action would still report
  // its old x and y when nothing matches.
  matched(nullptr);
  // After destroy() the array is null, and the action is simply false.
  if (!inputs) return false;
  for (const Ref<FlxActionInput>& input : inputs) {
    // Updates all inputs, even after one has matched, because they compare with their state in the previous frame.
    input->update();
    // The first match in the order of adding wins. If two sticks are moved, x and y come from the
    // one that was added first.
    if (!_check && input->check(this)) {
      _check = true;
      matched(input);
    }
  }
  // Runs after the loop, so the callback finds all inputs updated and can add or remove inputs
  // without disturbing the iteration.
  if (_check && callback) callback(Ref<FlxAction>(this));
  return _check;
}

void FlxAction::add(const Ref<FlxActionInput>& input) {
  if (input && !inputs.contains(input)) inputs.push(input);
}

// Destroys the input only if it was bound to this action. Pass false for "destroy" if another
// action shares the input.
void FlxAction::remove(const Ref<FlxActionInput>& input, bool destroy) {
  if (inputs.remove(input) && destroy) input->destroy();
}

void FlxAction::removeAll(bool destroy) {
  if (destroy)
    for (const Ref<FlxActionInput>& input : inputs) input->destroy();
  inputs.clear();
}

void FlxAction::destroy() {
  // The check allows a second call, when the array is already null.
  if (inputs) removeAll();
  inputs = nullptr;
  callback = nullptr;
}

namespace {
// Skips the duplicate check of add(), since the input was just made. The returned reference is
// what the caller needs to remove() it later.
template <class Input>
Ref<FlxActionInput> added(FlxAction* action, const Ref<Input>& input) {
  action->inputs.push(input);
  return input;
}
}  // namespace

Ref<FlxActionInput> FlxActionDigital::addKey(int key, int trigger) {
  return added(this, make<FlxActionInputDigitalKeyboard>(key, trigger));
}
Ref<FlxActionInput> FlxActionDigital::addGamepad(int inputID, int trigger, int gamepadID) {
  return added(this, make<FlxActionInputDigitalGamepad>(inputID, trigger, gamepadID));
}
Ref<FlxActionInput> FlxActionDigital::addMouse(int buttonID, int trigger) {
  return added(this, make<FlxActionInputDigitalMouse>(buttonID, trigger));
}
Ref<FlxActionInput> FlxActionDigital::addMouseWheel(bool positive, int trigger) {
  return added(this, make<FlxActionInputDigitalMouseWheel>(positive, trigger));
}
Ref<FlxActionInput> FlxActionDigital::addInput(const Ref<Object>& input, int trigger) {
  return added(this, make<FlxActionInputDigitalIFlxInput>(input, trigger));
}

void FlxActionAnalog::matched(FlxActionInput* input) {
  // The cast gives null both for a null input at the start of a frame and for a digital input
  // bound with add(); x and y are 0 in both cases.
  auto* analog = dynamic_cast<FlxActionInputAnalog*>(input);
  x_ = analog ? analog->x : 0;
  y_ = analog ? analog->y : 0;
}

Ref<FlxActionInput> FlxActionAnalog::addGamepad(int inputID, int trigger, int axis, int gamepadID) {
  return added(this, make<FlxActionInputAnalogGamepad>(inputID, trigger, axis, gamepadID));
}
Ref<FlxActionInput> FlxActionAnalog::addMouseMotion(int trigger, int axis, int pixelsPerUnit, double deadZone,
                                                    bool invertY, bool invertX) {
  return added(this, make<FlxActionInputAnalogMouseMotion>(trigger, axis, pixelsPerUnit, deadZone, invertY, invertX));
}
Ref<FlxActionInput> FlxActionAnalog::addMousePosition(int trigger, int axis) {
  return added(this, make<FlxActionInputAnalogMousePosition>(trigger, axis));
}
Ref<FlxActionInput> FlxActionAnalog::addMouseClickAndDragMotion(int buttonID, int trigger, int axis, int pixelsPerUnit,
                                                                double deadZone, bool invertY, bool invertX) {
  return added(this, make<FlxActionInputAnalogClickAndDragMouseMotion>(buttonID, trigger, axis, pixelsPerUnit, deadZone,
                                                                       invertY, invertX));
}

}  // namespace flixel::input::actions
