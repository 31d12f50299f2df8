// A rectangle, pooled like FlxBasePoint.
#pragma once

#include "runtime/runtime.h"

namespace flixel::math {

class FlxBasePoint;

class FlxRect : public Object {
 public:
  using Self = FlxRect;
  void construct(double x = 0, double y = 0, double width = 0, double height = 0) {
    this->x = x;
    this->y = y;
    this->width = width;
    this->height = height;
  }
  static Ref<FlxRect> get(double x = 0, double y = 0, double width = 0, double height = 0);
  static Ref<FlxRect> weak(double x = 0, double y = 0, double width = 0, double height = 0);

  bool _weak = false;
  bool _inPool = false;
  double x = 0, y = 0, width = 0, height = 0;
  // Positions of the sides. Setting one resizes the rectangle: the opposite side doesn't move.
  PROPERTY_ACCESSORS(double, left);
  PROPERTY_ACCESSORS(double, right);
  PROPERTY_ACCESSORS(double, top);
  PROPERTY_ACCESSORS(double, bottom);
  PROPERTY_READER(bool, isEmpty);

  void put();
  void putWeak() {
    if (_weak) put();
  }
  void destroy() {}
  Ref<FlxRect> set(double x = 0, double y = 0, double width = 0, double height = 0);
  Ref<FlxRect> setPosition(double x, double y) { return set(x, y, width, height); }
  Ref<FlxRect> setSize(double width, double height) { return set(x, y, width, height); }
  Ref<FlxRect> copyFrom(const Ref<FlxRect>& rect);
  Ref<FlxRect> copyTo(const Ref<FlxRect>& rect);
  Ref<FlxRect> clone() { return get(x, y, width, height); }
  Ref<FlxRect> offset(double dx, double dy) { return set(x + dx, y + dy, width, height); }
  Ref<FlxRect> floor();
  Ref<FlxRect> ceil();
  Ref<FlxRect> round();
  bool overlaps(const Ref<FlxRect>& rect);
  bool contains(const Ref<FlxRect>& rect);
  bool containsXY(double x, double y);
  bool containsPoint(const Ref<FlxBasePoint>& point);
  Ref<FlxRect> union_(const Ref<FlxRect>& rect);  // grows to the bounding box of both rectangles
  Ref<FlxRect> intersection(const Ref<FlxRect>& rect, Ref<FlxRect> result = nullptr);
  bool equals(const Ref<FlxRect>& rect);
  // Bounding box of this rectangle after a rotation around "origin", which is relative to its top left corner.
  Ref<FlxRect> getRotatedBounds(double degrees, Ref<FlxBasePoint> origin = nullptr, Ref<FlxRect> result = nullptr);

  double get_left() { return x; }
  double set_left(double value);
  double get_right() { return x + width; }
  double set_right(double value);
  double get_top() { return y; }
  double set_top(double value);
  double get_bottom() { return y + height; }
  double set_bottom(double value);
  bool get_isEmpty() { return width == 0 || height == 0; }
  String toString() override;
};

}  // namespace flixel::math
