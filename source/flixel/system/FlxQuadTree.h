// Overlap test in two steps: load() sets the objects, execute() compares them. FlxG.overlap does both at once.
#pragma once

#include "flixel/FlxBasic.h"

namespace flixel::system {

class FlxQuadTree : public Object {
 public:
  // The arguments are ignored: the test sorts the objects by position and needs no tree.
  static Ref<FlxQuadTree> recycle(double x = 0, double y = 0, double width = 0, double height = 0,
                                  const Ref<FlxQuadTree>& parent = {});

  virtual void load(const Ref<FlxBasic>& objectOrGroup1, const Ref<FlxBasic>& objectOrGroup2 = {},
                    const Function& notifyCallback = {}, const Function& processCallback = {});
  virtual bool execute();
  virtual void destroy();

 private:
  Ref<FlxBasic> first_, second_;
  Function notify_, process_;
};

}  // namespace flixel::system
