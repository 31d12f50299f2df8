// FlxG.gamepads: the controllers that are or were connected.
//
// A new controller gets the lowest free number and the FlxGamepad object of that number. So references to a gamepad
// stay valid when its controller is reconnected (hot-plugging).
#pragma once

#include "flixel/input/IFlxInputManager.h"
#include "flixel/input/gamepad/FlxGamepad.h"
#include "flixel/util/FlxTypedSignal.h"

namespace flixel::input::gamepad {

class FlxGamepadManager : public Object, public IFlxInputManager {
 public:
  using Self = FlxGamepadManager;
  void construct();

  Ref<FlxGamepad> firstActive;             // the connected gamepad with the lowest number
  Ref<FlxGamepad> lastActive;              // the gamepad used last
  PROPERTY(Null<double>, globalDeadZone);  // overrides the deadZone of each gamepad if set
  PROPERTY_READER(int, numActiveGamepads);
  Ref<util::FlxTypedSignal> deviceConnected = make<util::FlxTypedSignal>();  // called with the gamepad
  Ref<util::FlxTypedSignal> deviceDisconnected = make<util::FlxTypedSignal>();

  Ref<FlxGamepad> getByID(int gamepadID);
  Array<Ref<FlxGamepad>> getActiveGamepads();
  Array<int> getActiveGamepadIDs();
  int getFirstActiveGamepadID() { return firstActive ? firstActive->id : -1; }
  // Whether any connected gamepad has this button in this state.
  bool anyHasState(int buttonID, int state);
  bool anyButton(int state = FlxInputState::PRESSED) { return anyHasState(FlxGamepadInputID::ANY, state); }
  bool anyPressed(int buttonID) { return anyHasState(buttonID, FlxInputState::PRESSED); }
  bool anyJustPressed(int buttonID) { return anyHasState(buttonID, FlxInputState::JUST_PRESSED); }
  bool anyJustReleased(int buttonID) { return anyHasState(buttonID, FlxInputState::JUST_RELEASED); }
  bool anyInput();

  void reset() override;
  void update() override;
  void onFocus() override {}
  void onFocusLost() override { reset(); }
  void destroy() override;
  virtual Null<double> set_globalDeadZone(Null<double> value) { return globalDeadZone.value = value; }
  int get_numActiveGamepads();

 private:
  void onConnect(const Ref<lime::ui::Gamepad>& device);
  void findFirst();
  std::vector<Ref<FlxGamepad>> pads_;  // indexed by the gamepad's number
};

}  // namespace flixel::input::gamepad
