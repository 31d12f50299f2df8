// One game controller. Its sticks and triggers also act as buttons, which are pressed beyond half of the range.
#pragma once

#include "flixel/input/gamepad/FlxGamepadList.h"
#include "flixel/input/gamepad/mappings/FlxGamepadMapping.h"
#include "flixel/math/FlxPoint.h"

namespace lime::ui {
class Gamepad;
}

namespace flixel::input::gamepad {

class FlxGamepadManager;

class FlxGamepad : public FlxButtons {
 public:
  using Self = FlxGamepad;
  void construct(int id = 0, const Ref<FlxGamepadManager>& manager = {}, const String& name = nullptr);

  int id = 0;
  String name;
  bool connected = true;
  PROPERTY(double, deadZone) = 0.15;
  Ref<lists::FlxGamepadButtonList> pressed, released, justPressed, justReleased;
  Ref<lists::FlxGamepadAnalogList> analog;
  Ref<mappings::FlxGamepadMapping> mapping;  // maps the device's buttons to FlxGamepadInputID; set by connect()

  // Positions: -1 to 1 for sticks, 0 to 1 for triggers, 0 within the dead zone.
  double getAxis(int axisID);
  double getXAxis(int axesButtonID);
  double getYAxis(int axesButtonID);
  Ref<math::FlxBasePoint> getAnalogAxes(int axesButtonID);
  bool anyButton(int state = FlxInputState::PRESSED) { return checkStatus(FlxGamepadInputID::ANY, state); }
  bool anyInput();
  String getInputLabel(int ID) { return mapping ? mapping->getInputLabel(ID) : nullptr; }  // as printed on the pad
  // Whether an axis is outside its dead zone, or has just left or re-entered it. "status" is a FlxInputState.
  bool checkAxis(int axisID, int status);
  virtual void reset();
  virtual void update();
  virtual void destroy();
  virtual double set_deadZone(double value) { return deadZone.value = value; }

  HIDDEN void connect(const Ref<lime::ui::Gamepad>& device);
  HIDDEN void button(int limeButton, bool down);
  HIDDEN void axis(int limeAxis, double value);
  HIDDEN void disconnect();

 private:
  void setAxisButton(int ID, double value);
  Ref<lime::ui::Gamepad> device_;
  double axes_[6] = {};
  bool moved_[6] = {}, movedBefore_[6] = {};
};

}  // namespace flixel::input::gamepad
