// A group with a name and a depth: screens keep their members in order by sorting layers.
//
//   var far = new FlxLayer("far", -10); add(far); ... FlxLayer.arrange(this);
#pragma once

#include "flixel/group/FlxTypedGroup.h"

namespace flixel {

class FlxLayer : public group::FlxTypedGroup {
 public:
  void construct(const String& name = "", double depth = 0) {
    FlxTypedGroup::construct();
    this->name = name;
    this->depth = depth;
  }
  String name;
  double depth = 0;  // the deepest is drawn first

  // The layers of a group by their depth; whatever else is in it keeps its place among them.
  static void arrange(const Ref<group::FlxTypedGroup>& group);
  static Ref<FlxLayer> find(const Ref<group::FlxTypedGroup>& group, const String& name);
};

}  // namespace flixel
