/*
 * Implements the vector arithmetic on x and y. Methods that return a Ref make a new point, while
 * normalize(), offset(), setTo() and copyFrom() change this one.
 */
#include "openfl/geom/Point.h"

#include <cmath>

namespace openfl::geom {

void Point::construct(double x, double y) { setTo(x, y); }

double Point::get_length() const { return std::hypot(x, y); }

Ref<Point> Point::add(Point* other) const { return make<Point>(x + other->x, y + other->y); }
Ref<Point> Point::subtract(Point* other) const { return make<Point>(x - other->x, y - other->y); }
Ref<Point> Point::clone() const { return make<Point>(x, y); }
void Point::copyFrom(Point* other) { setTo(other->x, other->y); }
// A null argument gives false. The coordinates are compared exactly, without a tolerance.
bool Point::equals(Point* other) const { return other && other->x == x && other->y == y; }

void Point::normalize(double thickness) {
  const double now = get_length();
  // A point at the origin has no direction to keep, and scaling it would divide by zero.
  if (now == 0) return;
  // The length was read before x changes, so both coordinates get the same factor: (3, 4) with
  // thickness 10 becomes (6, 8).
  x *= thickness / now;
  y *= thickness / now;
}

void Point::offset(double dx, double dy) { setTo(x + dx, y + dy); }

void Point::setTo(double xa, double ya) {
  x = xa;
  y = ya;
}

double Point::distance(Point* a, Point* b) { return std::hypot(a->x - b->x, a->y - b->y); }

Ref<Point> Point::interpolate(Point* a, Point* b, double f) {
  return make<Point>(b->x + f * (a->x - b->x), b->y + f * (a->y - b->y));
}

Ref<Point> Point::polar(double length, double angle) {
  return make<Point>(length * std::cos(angle), length * std::sin(angle));
}

String Point::toString() { return "(x="_s + Value(x).toString() + ", y="_s + Value(y).toString() + ")"_s; }

}  // namespace openfl::geom
