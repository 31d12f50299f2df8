// FlxG.plugins: objects that are updated and drawn in every state.
#pragma once

#include "flixel/FlxBasic.h"

namespace flixel::system::frontEnds {

class PluginFrontEnd : public Object {
 public:
  Array<Ref<FlxBasic>> list = Array<Ref<FlxBasic>>::make();
  bool drawOnTop = false;

  virtual Ref<FlxBasic> add(const Ref<FlxBasic>& plugin);  // one plugin per class: returns the existing plugin, if any
  virtual Ref<FlxBasic> get(Class* type);
  virtual Ref<FlxBasic> remove(const Ref<FlxBasic>& plugin);
  virtual bool removeType(Class* type);
  HIDDEN void update(double elapsed);
  HIDDEN void draw();
};

}  // namespace flixel::system::frontEnds
