// Something the player can do, and the inputs bound to it. The action is true while one of the inputs is in the state
// that the input's "trigger" names, such as JUST_PRESSED.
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
  Function callback;  // called with the action in each frame in which it is true
  Array<Ref<FlxActionInput>> inputs = Array<Ref<FlxActionInput>>::make();  // in the order of adding
  // The result of this frame. If it is overwritten, check() returns the new value until the next frame.
  bool _check = false;
  PROPERTY_READER(bool, triggered);

  // Reads the inputs in the first call of a frame. Later calls return the same result.
  virtual bool check();
  virtual void update() { check(); }
  virtual void destroy();
  void add(const Ref<FlxActionInput>& input);  // ignored if it was added before
  virtual void remove(const Ref<FlxActionInput>& input, bool destroy = true);
  virtual void removeAll(bool destroy = true);
  bool get_triggered() { return _check; }
  String toString() override { return "FlxAction(" + name + ")"; }

 protected:
  // Called with null when a frame begins, then with the input that made the action true, if any.
  virtual void matched(FlxActionInput*) {}

 private:
  InputFrame frame_;
};

}  // namespace flixel::input::actions
