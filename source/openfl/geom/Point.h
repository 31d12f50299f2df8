/*
 * A mutable pair of coordinates, used both as a position and as a vector from the origin. Only x
 * and y are stored.
 */
#pragma once

#include "runtime/runtime.h"

namespace openfl::geom {

class Point : public Object {
 public:
  using Self = Point;
  double x = 0;
  double y = 0;
  // Computed from x and y at each read. It has no setter: normalize() changes the length and keeps
  // the direction.
  PROPERTY_READER(double, length);

  void construct(double x = 0, double y = 0);
  double get_length() const;
  Ref<Point> add(Point* other) const;
  Ref<Point> subtract(Point* other) const;
  Ref<Point> clone() const;
  void copyFrom(Point* other);
  bool equals(Point* other) const;
  void normalize(double thickness);
  void offset(double dx, double dy);
  void setTo(double xa, double ya);
  static double distance(Point* a, Point* b);
  static Ref<Point> interpolate(Point* a, Point* b, double f);  // f = 1 gives a, f = 0 gives b
  static Ref<Point> polar(double length, double angle);
  String toString() override;
};

}  // namespace openfl::geom
