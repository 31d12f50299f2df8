// Actions that are switched on and off together.
#pragma once

#include "flixel/input/actions/FlxActionAnalog.h"
#include "flixel/input/actions/FlxActionDigital.h"

namespace flixel::input::actions {

class FlxActionSet : public Object {
 public:
  using Self = FlxActionSet;
  void construct(const String& name = "", const Array<Ref<FlxActionDigital>>& digitalActions = {},
                 const Array<Ref<FlxActionAnalog>>& analogActions = {});

  String name;
  Array<Ref<FlxActionDigital>> digitalActions;
  Array<Ref<FlxActionAnalog>> analogActions;
  bool active = true;

  // False if the action was added before, or is neither digital nor analog.
  virtual bool add(const Ref<FlxAction>& action);
  virtual bool remove(const Ref<FlxAction>& action, bool destroy = true);
  virtual void update();
  virtual void destroy();
  virtual String toJson();
};

}  // namespace flixel::input::actions
