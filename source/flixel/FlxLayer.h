// A group with a name and a depth (z-order), by which the layers of a state can be sorted.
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
  double depth = 0;  // the layer with the lowest depth is drawn first

  // Sorts the group's layers by depth. Members that aren't layers keep their indexes.
  static void arrange(const Ref<group::FlxTypedGroup>& group);
  static Ref<FlxLayer> find(const Ref<group::FlxTypedGroup>& group, const String& name);
};

}  // namespace flixel
