// One player's input. Every control has an action, and the directions and note lanes have three: held,
// pressed in this frame ("_P") and released in this frame ("_R").
//
//   if (controls->ACCEPT) ...        if (controls->NOTE_LEFT_P) ...
//
// A value that is assigned to such a property is returned for the rest of the frame. copyFrom() copies references:
// both players' controls then share the input objects.
#pragma once

#include "flixel/input/FlxInputState.h"
#include "flixel/input/actions/FlxActionDigital.h"
#include "flixel/input/actions/FlxActionSet.h"
#include "jivo/backend/system/Control.h"

namespace jivo::backend::system {

using flixel::input::actions::FlxActionDigital;
using flixel::input::actions::FlxActionInput;

// Columns: property, field, name of the action, state of the key or button that triggers the action, control.
#define ACTIONS_OF_CONTROLS(ACTION)                                                  \
  ACTION(UP, _up, "up", PRESSED, UP)                                                 \
  ACTION(LEFT, _left, "left", PRESSED, LEFT)                                         \
  ACTION(RIGHT, _right, "right", PRESSED, RIGHT)                                     \
  ACTION(DOWN, _down, "down", PRESSED, DOWN)                                         \
  ACTION(UP_P, _upP, "up-press", JUST_PRESSED, UP)                                   \
  ACTION(LEFT_P, _leftP, "left-press", JUST_PRESSED, LEFT)                           \
  ACTION(RIGHT_P, _rightP, "right-press", JUST_PRESSED, RIGHT)                       \
  ACTION(DOWN_P, _downP, "down-press", JUST_PRESSED, DOWN)                           \
  ACTION(UP_R, _upR, "up-release", JUST_RELEASED, UP)                                \
  ACTION(LEFT_R, _leftR, "left-release", JUST_RELEASED, LEFT)                        \
  ACTION(RIGHT_R, _rightR, "right-release", JUST_RELEASED, RIGHT)                    \
  ACTION(DOWN_R, _downR, "down-release", JUST_RELEASED, DOWN)                        \
  ACTION(NOTE_UP, _noteUp, "note-up", PRESSED, NOTE_UP)                              \
  ACTION(NOTE_LEFT, _noteLeft, "note-left", PRESSED, NOTE_LEFT)                      \
  ACTION(NOTE_RIGHT, _noteRight, "note-right", PRESSED, NOTE_RIGHT)                  \
  ACTION(NOTE_DOWN, _noteDown, "note-down", PRESSED, NOTE_DOWN)                      \
  ACTION(NOTE_UP_P, _noteUpP, "note-up-press", JUST_PRESSED, NOTE_UP)                \
  ACTION(NOTE_LEFT_P, _noteLeftP, "note-left-press", JUST_PRESSED, NOTE_LEFT)        \
  ACTION(NOTE_RIGHT_P, _noteRightP, "note-right-press", JUST_PRESSED, NOTE_RIGHT)    \
  ACTION(NOTE_DOWN_P, _noteDownP, "note-down-press", JUST_PRESSED, NOTE_DOWN)        \
  ACTION(NOTE_UP_R, _noteUpR, "note-up-release", JUST_RELEASED, NOTE_UP)             \
  ACTION(NOTE_LEFT_R, _noteLeftR, "note-left-release", JUST_RELEASED, NOTE_LEFT)     \
  ACTION(NOTE_RIGHT_R, _noteRightR, "note-right-release", JUST_RELEASED, NOTE_RIGHT) \
  ACTION(NOTE_DOWN_R, _noteDownR, "note-down-release", JUST_RELEASED, NOTE_DOWN)     \
  ACTION(ACCEPT, _accept, "accept", JUST_PRESSED, ACCEPT)                            \
  ACTION(BACK, _back, "back", JUST_PRESSED, BACK)                                    \
  ACTION(PAUSE, _pause, "pause", JUST_PRESSED, PAUSE)                                \
  ACTION(RESET, _reset, "reset", JUST_PRESSED, RESET)                                \
  ACTION(CHEAT, _cheat, "cheat", JUST_PRESSED, CHEAT)                                \
  ACTION(SWITCHMOD, _switchMod, "switchmod", JUST_PRESSED, SWITCHMOD)

struct Action : Abstract {
#define ACTION(property, field, name, state, control) static inline const String property = name;
  ACTIONS_OF_CONTROLS(ACTION)
#undef ACTION
};

class Controls : public flixel::input::actions::FlxActionSet {
 public:
  using Self = Controls;
  using Buttons = Array<int>;

#define ACTION(property, field, name, state, control) Ref<FlxActionDigital> field = make<FlxActionDigital>(name);
  ACTIONS_OF_CONTROLS(ACTION)
#undef ACTION
  Map<String, Ref<FlxActionDigital>> byName = Map<String, Ref<FlxActionDigital>>::make();
  Array<int> gamepadsAdded = Array<int>::make();
  Ref<KeyboardScheme> keyboardScheme = KeyboardScheme::None();
#define ACTION(property, field, name, state, control) \
  PROPERTY_ACCESSORS(bool, property);                 \
  bool get_##property() { return field->check(); }    \
  bool set_##property(bool value) { return field->_check = value; }
  ACTIONS_OF_CONTROLS(ACTION)
#undef ACTION

  void construct(const String& name, const Ref<KeyboardScheme>& scheme = nullptr);
  void update() override { FlxActionSet::update(); }

  // Checks the action with this name, such as "note-left-press" (not the name of the property, NOTE_LEFT_P).
  bool checkByName(const String& name) { return byName.get(name)->check(); }
  // Returns the control's action. If there are three, returns the action for "held".
  Ref<FlxActionDigital> getActionFromControl(Null<Control> control);
  // Returns the name of the key or button that was bound first; "NONE" if nothing is bound.
  String getKeyName(Null<Control> control) { return getDialogueName(getActionFromControl(control)); }
  String getDialogueName(const Ref<FlxActionDigital>& action);
  String getDialogueNameFromToken(const String& token);  // "token": name of a control, case-insensitive

  // Binds the keys from the settings. Without "reset", the current keys stay bound, too.
  void setKeyboardScheme(const Ref<KeyboardScheme>& scheme, bool reset = true);
  void mergeKeyboardScheme(const Ref<KeyboardScheme>& scheme);

  // Binding adds to the existing bindings, even a duplicate; unbinding removes all duplicates.
  void bindKeys(Null<Control> control, const Array<int>& keys);
  void unbindKeys(Null<Control> control, const Array<int>& keys);
  void bindButtons(Null<Control> control, int id, const Buttons& buttons);
  void unbindButtons(Null<Control> control, int id, const Buttons& buttons);
  void replaceBinding(Null<Control> control, const Ref<Device>& device, Null<int> toAdd, Null<int> toRemove);
  Array<int> getInputsFor(Null<Control> control, const Ref<Device>& device, const Array<int>& list = nullptr);
  // Calls func(action, state) for each action of a control.
  void forEachBound(Null<Control> control, const Function& func);

  // Binds buttons of a gamepad. "buttonMap" contains the buttons for each control.
  void addGamepad(int id, const Map<Control, Buttons>& buttonMap);
  void addGamepadLiteral(int id, const Map<Control, Buttons>& buttonMap) { addGamepad(id, buttonMap); }
  void addDefaultGamepad(int id);
  void removeGamepad(int id = -1);
  void removeKeyboard();
  void removeDevice(const Ref<Device>& device);
  // Adds the bindings of "controls" to the existing bindings. Without "device", copies the bindings of all devices.
  void copyFrom(const Ref<Controls>& controls, const Ref<Device>& device = nullptr);
  void copyTo(const Ref<Controls>& controls, const Ref<Device>& device = nullptr) { controls->copyFrom(this, device); }

  static void init();
  static void addKeys(const Ref<FlxActionDigital>& action, const Array<int>& keys, int state);
  static void removeKeys(const Ref<FlxActionDigital>& action, const Array<int>& keys);
  static void addButtons(const Ref<FlxActionDigital>& action, const Buttons& buttons, int state, int id);
  static void removeButtons(const Ref<FlxActionDigital>& action, int id, const Buttons& buttons);
  static bool isDevice(const Ref<FlxActionInput>& input, const Ref<Device>& device);
  static bool isGamepad(const Ref<FlxActionInput>& input, int id);
};

}  // namespace jivo::backend::system
