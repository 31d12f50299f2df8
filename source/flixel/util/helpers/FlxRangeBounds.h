// A value that is drawn by chance between two bounds at the start and runs to one drawn likewise at the end.
#pragma once

#include "runtime/runtime.h"

namespace flixel::util::helpers {

class FlxBounds : public Object {
 public:
  using Self = FlxBounds;
  void construct(double min = 0, Null<double> max = {}) { set(min, max); }
  double min = 0, max = 0;
  bool active = true;
  Ref<FlxBounds> set(double newMin, Null<double> newMax = {}) {
    min = newMin;
    max = newMax.value_or(newMin);
    return this;
  }
};

// Without an end the value stays as it started.
class FlxRangeBounds : public Object {
 public:
  using Self = FlxRangeBounds;
  void construct(double startMin = 0, Null<double> startMax = {}, Null<double> endMin = {}, Null<double> endMax = {}) {
    set(startMin, startMax, endMin, endMax);
  }
  Ref<FlxBounds> start = make<FlxBounds>(), end = make<FlxBounds>();
  bool active = true;
  Ref<FlxRangeBounds> set(double startMin, Null<double> startMax = {}, Null<double> endMin = {},
                          Null<double> endMax = {}) {
    start->set(startMin, startMax);
    end->active = endMin.has_value();
    end->set(endMin.value_or(startMin), endMin ? endMax : startMax);
    return this;
  }
};

// Two of them, for x and y.
class FlxPointRangeBounds : public Object {
 public:
  using Self = FlxPointRangeBounds;
  void construct(double startMinX = 0, Null<double> startMinY = {}, Null<double> startMaxX = {},
                 Null<double> startMaxY = {}, Null<double> endMinX = {}, Null<double> endMinY = {},
                 Null<double> endMaxX = {}, Null<double> endMaxY = {}) {
    set(startMinX, startMinY, startMaxX, startMaxY, endMinX, endMinY, endMaxX, endMaxY);
  }
  Ref<FlxRangeBounds> x = make<FlxRangeBounds>(), y = make<FlxRangeBounds>();
  bool active = true;
  // What is left out for y is as for x.
  Ref<FlxPointRangeBounds> set(double startMinX, Null<double> startMinY = {}, Null<double> startMaxX = {},
                               Null<double> startMaxY = {}, Null<double> endMinX = {}, Null<double> endMinY = {},
                               Null<double> endMaxX = {}, Null<double> endMaxY = {}) {
    x->set(startMinX, startMaxX, endMinX, endMaxX);
    y->set(startMinY.value_or(startMinX), startMaxY ? startMaxY : startMinY ? startMinY : startMaxX,
           endMinY ? endMinY : endMinX, endMaxY ? endMaxY : endMinY ? endMinY : endMaxX);
    return this;
  }
};

}  // namespace flixel::util::helpers
