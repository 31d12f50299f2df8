// Value ranges for particles: a particle starts with a random value within the start bounds, which changes during its
// lifetime to a random value within the end bounds.
#pragma once

#include "flixel/math/FlxBasePoint.h"

namespace flixel::util::helpers {

// Start and end value of a particle's property, which is interpolated linearly during the particle's lifetime.
class FlxRange : public Object {
 public:
  using Self = FlxRange;
  void construct(double start = 0, Null<double> end = {}) { set(start, end); }
  double start = 0, end = 0;
  bool active = false;  // whether the value changes
  Ref<FlxRange> set(double newStart, Null<double> newEnd = {}) {
    start = newStart;
    end = newEnd.value_or(newStart);
    active = end != start;
    return this;
  }
  HIDDEN double at(double share) const { return start + (end - start) * share; }
};

class FlxPointRange : public Object {
 public:
  using Self = FlxPointRange;
  void construct(const Ref<math::FlxBasePoint>& start = nullptr, const Ref<math::FlxBasePoint>& end = nullptr) {
    if (start) set(start, end);
  }
  Ref<math::FlxBasePoint> start = make<math::FlxBasePoint>(), end = make<math::FlxBasePoint>();
  bool active = true;  // whether x and y are interpolated from start to end
  Ref<FlxPointRange> set(const Ref<math::FlxBasePoint>& newStart, const Ref<math::FlxBasePoint>& newEnd = nullptr) {
    const Ref<math::FlxBasePoint> last = newEnd ? newEnd : newStart;
    start->set(newStart->x, newStart->y);
    end->set(last->x, last->y);
    return this;
  }
};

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

// Bounds of the start value and of the end value. Without end bounds, the property keeps its start value.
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

class FlxPointBounds : public Object {
 public:
  using Self = FlxPointBounds;
  void construct() {}
  Ref<math::FlxBasePoint> min = make<math::FlxBasePoint>(), max = make<math::FlxBasePoint>();
  bool active = true;
};

class FlxPointRangeBounds : public Object {
 public:
  using Self = FlxPointRangeBounds;
  void construct(double startMinX = 0, Null<double> startMinY = {}, Null<double> startMaxX = {},
                 Null<double> startMaxY = {}, Null<double> endMinX = {}, Null<double> endMinY = {},
                 Null<double> endMaxX = {}, Null<double> endMaxY = {}) {
    set(startMinX, startMinY, startMaxX, startMaxY, endMinX, endMinY, endMaxX, endMaxY);
  }
  Ref<FlxPointBounds> start = make<FlxPointBounds>(), end = make<FlxPointBounds>();
  bool active = true;
  // Omitted y values default to x, omitted maxima to the minima.
  Ref<FlxPointRangeBounds> set(double startMinX, Null<double> startMinY = {}, Null<double> startMaxX = {},
                               Null<double> startMaxY = {}, Null<double> endMinX = {}, Null<double> endMinY = {},
                               Null<double> endMaxX = {}, Null<double> endMaxY = {}) {
    const auto fill = [](FlxPointBounds& bounds, double minX, Null<double> minY, Null<double> maxX, Null<double> maxY) {
      bounds.min->set(minX, minY.value_or(minX));
      bounds.max->set(maxX.value_or(minX), maxY ? *maxY : minY ? *minY : maxX.value_or(minX));
    };
    fill(*start, startMinX, startMinY, startMaxX, startMaxY);
    end->active = endMinX.has_value();
    endMinX ? fill(*end, *endMinX, endMinY, endMaxX, endMaxY) : fill(*end, startMinX, startMinY, startMaxX, startMaxY);
    return this;
  }
};

}  // namespace flixel::util::helpers
