// Comparison functions for the sort method of groups:  group.sort(FlxSort.byY, FlxSort.DESCENDING);
#pragma once

#include "flixel/FlxObject.h"

namespace flixel::util {

class FlxSort : public Object {
 public:
  static constexpr int ASCENDING = -1;
  static constexpr int DESCENDING = 1;

  static int byY(int order, FlxObject* object1, FlxObject* object2) { return byValues(order, object1->y, object2->y); }
  static int byValues(int order, double value1, double value2) {
    return value1 < value2 ? order : value1 > value2 ? -order : 0;
  }
};

}  // namespace flixel::util
