// Something the player can do, however it is bound: true when any of its inputs is in its trigger state.
#pragma once

#include "flixel/input/actions/FlxActionInput.h"

namespace flixel::input::actions {

class FlxActionInputAnalog;

class HIDDEN FlxAction : public Object {
 public:
  using Self = FlxAction;
  void construct(const String& name = "", const Function& callback = {}) {
    this->name = name;
    this->callback = callback;
  }

  String name;
  Function callback;  // with the action, in each frame in which it is true
  Array<Ref<FlxActionInput>> inputs = Array<Ref<FlxActionInput>>::make();  // in the order of adding
  // The answer of this frame. Writing it changes what check() says until the next.
  bool _check = false;
  PROPERTY_READER(bool, triggered);

  // Reads the inputs at the first call of a frame.
  virtual bool check();
  virtual void update() { check(); }
  virtual void destroy();
  void add(const Ref<FlxActionInput>& input);  // the same object is held once
  virtual void remove(const Ref<FlxActionInput>& input, bool destroy = true);
  virtual void removeAll(bool destroy = true);
  bool get_triggered() { return _check; }
  String toString() override { return "FlxAction(" + name + ")"; }

 protected:
  // The input that made it true; null when a frame begins.
  virtual void matched(FlxActionInput*) {}

 private:
  int tick_ = -1;
};

class HIDDEN FlxActionDigital : public FlxAction {
 public:
  // Each makes an input of its own, also when there is one like it.
  virtual Ref<FlxActionInput> addKey(int key, int trigger);
  virtual Ref<FlxActionInput> addGamepad(int inputID, int trigger, int gamepadID = FlxInputDeviceID::FIRST_ACTIVE);
  virtual Ref<FlxActionInput> addMouse(int buttonID, int trigger);
  virtual Ref<FlxActionInput> addMouseWheel(bool positive, int trigger);
  virtual Ref<FlxActionInput> addInput(const Ref<Object>& input, int trigger);
};

class HIDDEN FlxActionAnalog : public FlxAction {
 public:
  using Self = FlxActionAnalog;
  // Of the input that matched.
  PROPERTY_READER(double, x);
  PROPERTY_READER(double, y);

  virtual Ref<FlxActionInput> addGamepad(int inputID, int trigger, int axis = 3,
                                         int gamepadID = FlxInputDeviceID::FIRST_ACTIVE);
  virtual Ref<FlxActionInput> addMouseMotion(int trigger, int axis = 3, int pixelsPerUnit = 10,
                                             double deadZone = 0.1, bool invertY = false, bool invertX = false);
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
