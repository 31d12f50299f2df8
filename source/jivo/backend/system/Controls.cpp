/*
 * Binds keys and gamepad buttons to the digital actions behind each Control. One table links a
 * control to its actions, and binding, unbinding and lookups by control go through it. Keyboard
 * schemes take their keys from Options, while gamepadsAdded records the gamepads in use. Removing
 * a device or copying from another set works on the inputs of the actions directly, without the
 * table.
 */
#include "jivo/backend/system/Controls.h"

#include "flixel/FlxG.h"
#include "flixel/input/actions/FlxActionManager.h"
#include "flixel/input/gamepad/FlxGamepadInputID.h"
#include "flixel/input/keyboard/FlxKey.h"
#include "flixel/system/frontEnds/InputFrontEnd.h"
#include "jivo/options/Options.h"

namespace jivo::backend::system {
namespace {

using flixel::input::FlxInputDevice;
using flixel::input::FlxInputState;
using flixel::input::gamepad::FlxGamepadInputID;
using flixel::input::keyboard::FlxKey;
using options::Options;

// The action is a pointer to a member, so one table serves every instance. "state" is the key or
// button state that triggers the action.
struct ActionOfControl {
  Ref<FlxActionDigital> Controls::* action;
  int state;
  Control control;
};
const ActionOfControl actions[] = {
#define ACTION(property, field, name, state, control) {&Controls::field, FlxInputState::state, Control::control},
    ACTIONS_OF_CONTROLS(ACTION)
#undef ACTION
};

// Visits a control's actions in the order of the table: held, pressed, released.
template <class Do>
void eachAction(Controls* controls, Null<Control> control, Do visit) {
  // Throws before the first visit, so a null control never leaves a binding half done.
  if (!control) throwNullReference();
  for (const ActionOfControl& row : actions)
    if (row.control == *control) visit(controls->*row.action, row.state);
}

template <class Match>
void removeInputs(const Ref<FlxActionDigital>& action, Match match) {
  // Runs backwards, because removing an input moves the later ones down by one index.
  for (int i = action->inputs.length() - 1; i >= 0; --i) {
    Ref<FlxActionInput> input = action->inputs[i];
    if (match(input)) action->remove(input);
  }
}

bool isKey(const Ref<FlxActionInput>& input) { return input->device == FlxInputDevice::KEYBOARD; }

}  // namespace

void Controls::construct(const String& name, const Ref<KeyboardScheme>& scheme) {
  FlxActionSet::construct(name);
  for (const ActionOfControl& row : actions) add(this->*row.action);
  // digitalActions is filled by the add() calls above. copyFrom() needs these names to find
  // matching actions.
  for (const Ref<FlxActionDigital>& action : digitalActions) byName.set(action->name, action);
  // No keys are bound yet, so there is nothing to reset.
  setKeyboardScheme(scheme ? scheme : KeyboardScheme::None(), false);
}

// Returns the control's first action in the table, or null if no row has this control.
Ref<FlxActionDigital> Controls::getActionFromControl(Null<Control> control) {
  Ref<FlxActionDigital> first;
  eachAction(this, control, [&](const Ref<FlxActionDigital>& action, int) {
    if (!first) first = action;
  });
  return first;
}

// Names the first usable input only. An action with an empty key slot followed by a gamepad button
// shows the button.
String Controls::getDialogueName(const Ref<FlxActionDigital>& action) {
  Ref<FlxActionInput> input;
  for (const Ref<FlxActionInput>& each : action->inputs)
    if (!input && !(isKey(each) && each->inputID == 0)) input = each;  // 0: no key is bound
  if (!input) return "NONE"_s;
  String name;
  if (isKey(input))
    name = FlxKey::toString(input->inputID);
  else if (input->device == FlxInputDevice::GAMEPAD)
    name = FlxGamepadInputID::toStringMap.get(input->inputID);
  else
    throwValue("unhandled device: "_s + Value(input->device).toString());
  // An input without a known name still gives text that can be displayed.
  return name ? name : "null"_s;
}

String Controls::getDialogueNameFromToken(const String& token) {
  // The enum's names are upper case, so the token "accept" finds ACCEPT.
  return getKeyName(Value(enumOf<Control>()->create(token.toUpperCase(), nullptr, 0)).to<Control>());
}

// Solo and Duo bind keys; None and Custom only store the scheme, so with "reset" they leave the
// keyboard unbound.
void Controls::setKeyboardScheme(const Ref<KeyboardScheme>& scheme, bool reset) {
  if (reset) removeKeyboard();
  keyboardScheme = scheme;
  bool solo = scheme->index() == 0, duo = scheme->index() == 1;
  if (!solo && !duo) return;
  // Only Duo carries this parameter, so "duo" is tested before it is read.
  bool first = duo && scheme->get<bool>(0);
// Picks the option by scheme: for UP, Solo reads get_SOLO_UP(), Duo(true) P1_UP and Duo(false)
// P2_UP.
#define BIND(control)                                                \
  bindKeys(Control::control, solo    ? Options::get_SOLO_##control() \
                             : first ? Options::P1_##control         \
                                     : Options::P2_##control);
  // CHEAT is the one control that gets no keys from a scheme.
  BIND(UP)
  BIND(DOWN)
  BIND(LEFT)
  BIND(RIGHT)
  BIND(NOTE_UP)
  BIND(NOTE_DOWN)
  BIND(NOTE_LEFT)
  BIND(NOTE_RIGHT)
  BIND(ACCEPT)
  BIND(BACK)
  BIND(PAUSE)
  BIND(RESET)
  BIND(SWITCHMOD)
#undef BIND
}

// Updates the label only; the caller adds the keys. None with Solo becomes Solo, while any two
// schemes other than None become Custom, even if they are equal.
void Controls::mergeKeyboardScheme(const Ref<KeyboardScheme>& scheme) {
  if (scheme->equals(*KeyboardScheme::None())) return;
  keyboardScheme = keyboardScheme->equals(*KeyboardScheme::None()) ? scheme : KeyboardScheme::Custom();
}

// Every action of the control gets the same keys, each with its own state, so one key serves
// holding, pressing and releasing.
void Controls::bindKeys(Null<Control> control, const Array<int>& keys) {
  eachAction(this, control, [&](const Ref<FlxActionDigital>& action, int state) { addKeys(action, keys, state); });
}

void Controls::unbindKeys(Null<Control> control, const Array<int>& keys) {
  eachAction(this, control, [&](const Ref<FlxActionDigital>& action, int) { removeKeys(action, keys); });
}

void Controls::bindButtons(Null<Control> control, int id, const Buttons& buttons) {
  eachAction(this, control,
             [&](const Ref<FlxActionDigital>& action, int state) { addButtons(action, buttons, state, id); });
}

void Controls::unbindButtons(Null<Control> control, int id, const Buttons& buttons) {
  eachAction(this, control, [&](const Ref<FlxActionDigital>& action, int) { removeButtons(action, id, buttons); });
}

void Controls::replaceBinding(Null<Control> control, const Ref<Device>& device, Null<int> toAdd, Null<int> toRemove) {
  // Also covers two nulls. If just one is null, the code below only adds or only removes.
  if (toAdd == toRemove) return;
  if (device->index() == 0) {
    if (toRemove) unbindKeys(control, {*toRemove});
    if (toAdd) bindKeys(control, {*toAdd});
  } else {
    int id = device->get<int>(0);
    if (toRemove) unbindButtons(control, id, {*toRemove});
    if (toAdd) bindButtons(control, id, {*toAdd});
  }
}

Array<int> Controls::getInputsFor(Null<Control> control, const Ref<Device>& device, const Array<int>& list) {
  Array<int> codes = list ? list : Array<int>::make();
  // One action is enough, because bindKeys() and bindButtons() give all actions of a control the
  // same codes.
  for (const Ref<FlxActionInput>& input : getActionFromControl(control)->inputs)
    if (device->index() == 0 ? isKey(input) : input->deviceID == device->get<int>(0)) codes.push(input->inputID);
  return codes;
}

void Controls::forEachBound(Null<Control> control, const Function& func) {
  eachAction(this, control, [&](const Ref<FlxActionDigital>& action, int state) { func(action, state); });
}

void Controls::addGamepad(int id, const Map<Control, Buttons>& buttonMap) {
  gamepadsAdded.push(id);
  for (const auto& [control, buttons] : buttonMap) bindButtons(control, id, buttons);
}

// Covers the menu controls; the NOTE controls, CHEAT and SWITCHMOD get no buttons here. Each
// direction has two inputs, and either one triggers it.
void Controls::addDefaultGamepad(int id) {
  using Button = FlxGamepadInputID;
  gamepadsAdded.push(id);
  bindButtons(Control::UP, id, {Button::DPAD_UP, Button::LEFT_STICK_DIGITAL_UP});
  bindButtons(Control::LEFT, id, {Button::DPAD_LEFT, Button::LEFT_STICK_DIGITAL_LEFT});
  bindButtons(Control::RIGHT, id, {Button::DPAD_RIGHT, Button::LEFT_STICK_DIGITAL_RIGHT});
  bindButtons(Control::DOWN, id, {Button::DPAD_DOWN, Button::LEFT_STICK_DIGITAL_DOWN});
  bindButtons(Control::RESET, id, {Button::Y});
  bindButtons(Control::ACCEPT, id, {Button::A});
  bindButtons(Control::BACK, id, {Button::B});
  bindButtons(Control::PAUSE, id, {Button::START});
}

void Controls::removeGamepad(int id) {
  // Goes through all actions, so it also finds buttons that were bound outside addGamepad().
  for (const Ref<FlxActionDigital>& action : digitalActions)
    removeInputs(action, [&](const Ref<FlxActionInput>& input) { return isGamepad(input, id); });
  gamepadsAdded.remove(id);
}

void Controls::removeKeyboard() {
  for (const Ref<FlxActionDigital>& action : digitalActions) removeInputs(action, isKey);
}

void Controls::removeDevice(const Ref<Device>& device) {
  if (device->index() == 0)
    setKeyboardScheme(KeyboardScheme::None());
  else
    removeGamepad(device->get<int>(0));
}

// A null device copies the inputs of all devices. Actions are matched by name, which works because
// construct() builds every set from the same table.
void Controls::copyFrom(const Ref<Controls>& controls, const Ref<Device>& device) {
  for (const auto& [name, action] : controls->byName)
    for (const Ref<FlxActionInput>& input : action->inputs)
      if (!device || isDevice(input, device)) byName.get(name)->add(input);
  if (!device) {
    // Both sets may already use the same gamepad, so its id is added just once.
    for (int id : controls->gamepadsAdded)
      if (!gamepadsAdded.contains(id)) gamepadsAdded.push(id);
  } else if (device->index() == 1) {
    gamepadsAdded.push(device->get<int>(0));
    // No keys were copied in this case, so the keyboard scheme must stay as it is.
    return;
  }
  mergeKeyboardScheme(controls->keyboardScheme);
}

// Flixel evaluates action sets through a manager in its list of inputs.
void Controls::init() { flixel::FlxG::inputs->add(make<flixel::input::actions::FlxActionManager>()); }

void Controls::addKeys(const Ref<FlxActionDigital>& action, const Array<int>& keys, int state) {
  for (int key : keys) action->addKey(key, state);
}

void Controls::removeKeys(const Ref<FlxActionDigital>& action, const Array<int>& keys) {
  // The state doesn't matter: a key goes whether it was bound for holding, pressing or releasing.
  // The device is tested too, because key and button codes are both plain ints.
  removeInputs(action, [&](const Ref<FlxActionInput>& input) { return isKey(input) && keys.contains(input->inputID); });
}

void Controls::addButtons(const Ref<FlxActionDigital>& action, const Buttons& buttons, int state, int id) {
  for (int button : buttons) action->addGamepad(button, state, id);
}

void Controls::removeButtons(const Ref<FlxActionDigital>& action, int id, const Buttons& buttons) {
  removeInputs(action, [&](const Ref<FlxActionInput>& input) {
    return isGamepad(input, id) && buttons.contains(input->inputID);
  });
}

bool Controls::isDevice(const Ref<FlxActionInput>& input, const Ref<Device>& device) {
  return device->index() == 0 ? isKey(input) : isGamepad(input, device->get<int>(0));
}

bool Controls::isGamepad(const Ref<FlxActionInput>& input, int id) {
  // Id -1 matches every gamepad, so removing buttons with it clears them for all gamepads; id 2
  // matches only inputs bound to gamepad 2.
  return input->device == FlxInputDevice::GAMEPAD && (id == -1 || id == input->deviceID);
}

}  // namespace jivo::backend::system
