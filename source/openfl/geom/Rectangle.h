/*
 * Axis-aligned rectangle stored as a corner and a size. The other edges and corners are properties
 * computed from these four fields, so they can't get out of step with them.
 */
#pragma once

#include "openfl/geom/Point.h"
#include "runtime/runtime.h"

namespace openfl::geom {

class Rectangle : public Object {
 public:
  using Self = Rectangle;
  double x = 0;
  double y = 0;
  // May be zero or negative, like height. Use isEmpty() before relying on the size.
  double width = 0;
  double height = 0;
  // Writing one edge leaves the opposite one where it is. Writing topLeft moves the rectangle.
  PROPERTY_ACCESSORS(double, left);
  // Not stored: it follows from x and width. Writing x directly therefore moves this edge too,
  // whereas writing left doesn't.
  PROPERTY_ACCESSORS(double, right);
  PROPERTY_ACCESSORS(double, top);
  PROPERTY_ACCESSORS(double, bottom);
  // The point properties return new points. Changing a returned point has no effect on the
  // rectangle until it is assigned back.
  PROPERTY_ACCESSORS(Ref<Point>, topLeft);
  PROPERTY_ACCESSORS(Ref<Point>, bottomRight);
  PROPERTY_ACCESSORS(Ref<Point>, size);

  void construct(double x = 0, double y = 0, double width = 0, double height = 0);
  double get_left() const { return x; }
  double set_left(double value);
  double get_right() const { return x + width; }
  double set_right(double value);
  double get_top() const { return y; }
  double set_top(double value);
  double get_bottom() const { return y + height; }
  double set_bottom(double value);
  Ref<Point> get_topLeft() const;
  Ref<Point> set_topLeft(const Ref<Point>& value);
  Ref<Point> get_bottomRight() const;
  Ref<Point> set_bottomRight(const Ref<Point>& value);
  Ref<Point> get_size() const;
  Ref<Point> set_size(const Ref<Point>& value);

  Ref<Rectangle> clone() const;
  bool contains(double x, double y) const;
  bool containsPoint(Point* point) const;
  bool containsRect(Rectangle* other) const;
  void copyFrom(Rectangle* other);
  bool equals(Rectangle* other) const;
  void inflate(double dx, double dy);
  void inflatePoint(Point* point);
  Ref<Rectangle> intersection(Rectangle* other) const;
  bool intersects(Rectangle* other) const;
  // Written as a negated test so that a NaN size counts as empty too, since comparisons with NaN
  // are false.
  bool isEmpty() const { return !(width > 0 && height > 0); }
  void offset(double dx, double dy);
  void offsetPoint(Point* point);
  void setEmpty();
  void setTo(double xa, double ya, double widtha, double heighta);
  Ref<Rectangle> union_(Rectangle* other) const;  // an empty rectangle adds nothing
  String toString() override;
};

}  // namespace openfl::geom
