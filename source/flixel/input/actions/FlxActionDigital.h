#pragma once

#include "flixel/input/actions/FlxAction.h"

namespace flixel::input::actions {

class FlxActionDigital : public FlxAction {
 public:
  // Each call adds a new input, even if there is an equal one.
  virtual Ref<FlxActionInput> addKey(int key, int trigger);
  virtual Ref<FlxActionInput> addGamepad(int inputID, int trigger, int gamepadID = FlxInputDeviceID::FIRST_ACTIVE);
  virtual Ref<FlxActionInput> addMouse(int buttonID, int trigger);
  virtual Ref<FlxActionInput> addMouseWheel(bool positive, int trigger);
  virtual Ref<FlxActionInput> addInput(const Ref<Object>& input, int trigger);
};

}  // namespace flixel::input::actions
