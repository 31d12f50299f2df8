/*
 * An action that carries an amount in two directions besides being true or false. check() in the
 * base class picks the matching input and passes it to matched(), which stores its x and y, so
 * these are up to date only after check() or update() has run in the frame.
 */
#pragma once

#include "flixel/input/actions/FlxAction.h"

namespace flixel::input::actions {

class FlxActionAnalog : public FlxAction {
 public:
  using Self = FlxActionAnalog;
  // x and y of the input that made the action true; 0 while the action isn't true.
  PROPERTY_READER(double, x);
  PROPERTY_READER(double, y);

  // The default axis 3, here and below, is FlxAnalogAxis::EITHER; "trigger" is a FlxAnalogState.
  virtual Ref<FlxActionInput> addGamepad(int inputID, int trigger, int axis = 3,
                                         int gamepadID = FlxInputDeviceID::FIRST_ACTIVE);
  virtual Ref<FlxActionInput> addMouseMotion(int trigger, int axis = 3, int pixelsPerUnit = 10, double deadZone = 0.1,
                                             bool invertY = false, bool invertX = false);
  virtual Ref<FlxActionInput> addMousePosition(int trigger, int axis = 3);
  virtual Ref<FlxActionInput> addMouseClickAndDragMotion(int buttonID, int trigger, int axis = 3,
                                                         int pixelsPerUnit = 10, double deadZone = 0.1,
                                                         bool invertY = false, bool invertX = false);
  double get_x() { return x_; }
  double get_y() { return y_; }

 protected:
  void matched(FlxActionInput* input) override;

 private:
  double x_ = 0, y_ = 0;
};

}  // namespace flixel::input::actions
