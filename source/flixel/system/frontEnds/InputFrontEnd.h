// FlxG.inputs: the devices that are read once a frame.
#pragma once

#include "flixel/input/IFlxInputManager.h"
#include "runtime/runtime.h"

namespace flixel::system::frontEnds {

class InputFrontEnd : public Object {
 public:
  Array<Ref<Object>> list = Array<Ref<Object>>::make();
  bool resetOnStateSwitch = true;

  // Accepts any object that implements IFlxInputManager. Adding it again has no effect.
  virtual Ref<Object> add(const Ref<Object>& input);
  virtual Ref<Object> remove(const Ref<Object>& input);
  virtual Ref<Object> replace(const Ref<Object>& oldInput, const Ref<Object>& newInput);
  virtual void reset();
  HIDDEN void update();
  HIDDEN void onFocus();
  HIDDEN void onFocusLost();
  HIDDEN void onStateSwitch();
};

}  // namespace flixel::system::frontEnds
