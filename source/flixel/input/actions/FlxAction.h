// Something the player can do, however it is bound: true when any of its inputs is in its trigger state.
#pragma once

#include "flixel/input/actions/FlxActionInput.h"

namespace flixel::input::actions {

class FlxActionInputAnalog;

class FlxAction : public Object {
 public:
  using Self = FlxAction;
  void construct(const String& name = "", const Function& callback = {}) {
    this->name = name;
    this->callback = callback;
  }

  String name;
  Function callback;  // with the action, in each frame in which it is true
  Array<Ref<FlxActionInput>> inputs = Array<Ref<FlxActionInput>>::make();  // in the order of adding
  // The result of this frame. Writing it changes what check() says until the next.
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
  InputFrame frame_;
};

}  // namespace flixel::input::actions
