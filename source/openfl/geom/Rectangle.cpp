/*
 * Implements the rectangle on the four stored numbers x, y, width and height. The right and bottom
 * edges are derived, so the edge setters must convert between edges and sizes. Nothing here
 * corrects a negative size; such a rectangle counts as empty.
 */
#include "openfl/geom/Rectangle.h"

#include <algorithm>

namespace openfl::geom {

void Rectangle::construct(double x, double y, double width, double height) { setTo(x, y, width, height); }

double Rectangle::set_left(double value) {
  // Must run before x changes, since it needs the old edge: with x = 10 and width = 30, left = 15
  // gives width 25, and the right edge stays at 40.
  width -= value - x;
  return x = value;
}
double Rectangle::set_right(double value) {
  // A value to the left of x makes the width negative, and thus the rectangle empty.
  width = value - x;
  return value;
}
double Rectangle::set_top(double value) {
  height -= value - y;
  return y = value;
}
double Rectangle::set_bottom(double value) {
  height = value - y;
  return value;
}

Ref<Point> Rectangle::get_topLeft() const { return make<Point>(x, y); }
Ref<Point> Rectangle::set_topLeft(const Ref<Point>& value) {
  // Unlike set_left() and set_top(), this keeps width and height, so the opposite corner moves
  // along.
  x = value->x;
  y = value->y;
  return value;
}
Ref<Point> Rectangle::get_bottomRight() const { return make<Point>(x + width, y + height); }
Ref<Point> Rectangle::set_bottomRight(const Ref<Point>& value) {
  width = value->x - x;
  height = value->y - y;
  return value;
}
Ref<Point> Rectangle::get_size() const { return make<Point>(width, height); }
Ref<Point> Rectangle::set_size(const Ref<Point>& value) {
  width = value->x;
  height = value->y;
  return value;
}

Ref<Rectangle> Rectangle::clone() const { return make<Rectangle>(x, y, width, height); }

// The left and top edges belong to the rectangle, the right and bottom ones don't: with x = 0 and
// width = 10, 0 is inside and 10 is outside. Adjacent rectangles therefore don't share points.
bool Rectangle::contains(double px, double py) const { return px >= x && py >= y && px < x + width && py < y + height; }
bool Rectangle::containsPoint(Point* point) const { return contains(point->x, point->y); }
bool Rectangle::containsRect(Rectangle* other) const {
  // Here shared edges are allowed on all sides, so a rectangle that isn't empty contains itself.
  // An empty one is never contained.
  return !other->isEmpty() && other->x >= x && other->y >= y && other->x + other->width <= x + width &&
         other->y + other->height <= y + height;
}

void Rectangle::copyFrom(Rectangle* other) { setTo(other->x, other->y, other->width, other->height); }

bool Rectangle::equals(Rectangle* other) const {
  return other && x == other->x && y == other->y && width == other->width && height == other->height;
}

// Moves each edge outwards by dx or dy, so the centre stays: x = 10, width = 20 and dx = 5 give 5
// and 30. Negative amounts shrink it, possibly below zero.
void Rectangle::inflate(double dx, double dy) { setTo(x - dx, y - dy, width + dx * 2, height + dy * 2); }
void Rectangle::inflatePoint(Point* point) { inflate(point->x, point->y); }

Ref<Rectangle> Rectangle::intersection(Rectangle* other) const {
  const double x0 = std::max(x, other->x), x1 = std::min(x + width, other->x + other->width);
  const double y0 = std::max(y, other->y), y1 = std::min(y + height, other->y + other->height);
  // Spans 0 to 10 and 6 to 20 overlap from 6 to 10, which gives width 4. Rectangles that merely
  // touch have no overlap, and the result is then an empty rectangle at the origin.
  return x1 > x0 && y1 > y0 ? make<Rectangle>(x0, y0, x1 - x0, y1 - y0) : make<Rectangle>();
}

bool Rectangle::intersects(Rectangle* other) const {
  // The same test as in intersection(), without creating an object. It also fails if either
  // rectangle is empty, because its right edge isn't beyond its left one.
  return std::min(x + width, other->x + other->width) > std::max(x, other->x) &&
         std::min(y + height, other->y + other->height) > std::max(y, other->y);
}

void Rectangle::offset(double dx, double dy) {
  x += dx;
  y += dy;
}
void Rectangle::offsetPoint(Point* point) { offset(point->x, point->y); }
void Rectangle::setEmpty() { setTo(0, 0, 0, 0); }

void Rectangle::setTo(double xa, double ya, double widtha, double heighta) {
  x = xa;
  y = ya;
  width = widtha;
  height = heighta;
}

Ref<Rectangle> Rectangle::union_(Rectangle* other) const {
  // Without these checks, the position of an empty rectangle would stretch the result. A copy is
  // returned, so that changing the result leaves the operands alone.
  if (isEmpty()) return other->clone();
  if (other->isEmpty()) return clone();
  const double x0 = std::min(x, other->x), y0 = std::min(y, other->y);
  // The result also covers any gap: spans 0 to 10 and 20 to 25 give x = 0 and width = 25.
  return make<Rectangle>(x0, y0, std::max(x + width, other->x + other->width) - x0,
                         std::max(y + height, other->y + other->height) - y0);
}

String Rectangle::toString() {
  return "(x="_s + Value(x).toString() + ", y="_s + Value(y).toString() + ", width="_s + Value(width).toString() +
         ", height="_s + Value(height).toString() + ")"_s;
}

}  // namespace openfl::geom
