/*
 * Does the arithmetic for rectangles held as position and size, and recycles the objects through a
 * shared pool. get() takes a rectangle from the pool and put() gives one back. weak() marks one as
 * a temporary: a method that only reads another rectangle or point calls putWeak() on it after the
 * last read, so a caller can pass a temporary without releasing it. Most changes go through set(),
 * which overwrites this object and returns it, so calls can be chained.
 */
#include "flixel/math/FlxRect.h"

#include <cmath>
#include <numbers>

#include "flixel/math/FlxPoint.h"

namespace flixel::math {

namespace {

std::vector<Ref<FlxRect>>& rectPool() {
  static auto* rects = new std::vector<Ref<FlxRect>>();  // leaked on purpose, to outlive every static object
  return *rects;
}

}  // namespace

Ref<FlxRect> FlxRect::get(double x, double y, double width, double height) {
  std::vector<Ref<FlxRect>>& rects = rectPool();
  while (!rects.empty()) {
    Ref<FlxRect> rect = std::move(rects.back());
    rects.pop_back();
    // The flag is cleared even for a rectangle that is skipped below, so that its remaining holder
    // can still put() it later.
    rect->_inPool = false;
    if (rect->references() > 1) continue;  // put() was called too early: still referenced elsewhere
    rect->_weak = false;
    return rect->set(x, y, width, height);
  }
  return make<FlxRect>(x, y, width, height);
}

Ref<FlxRect> FlxRect::weak(double x, double y, double width, double height) {
  Ref<FlxRect> rect = get(x, y, width, height);
  rect->_weak = true;
  return rect;
}

void FlxRect::put() {
  // A second put() is ignored; otherwise two later calls of get() could share one object. Above
  // 1024 entries the rectangle isn't stored and lives only as long as its references.
  if (_inPool || rectPool().size() >= 1024) return;
  _inPool = true;
  _weak = false;
  rectPool().push_back(this);
}

Ref<FlxRect> FlxRect::set(double x, double y, double width, double height) {
  this->x = x;
  this->y = y;
  this->width = width;
  this->height = height;
  return this;
}

Ref<FlxRect> FlxRect::copyFrom(const Ref<FlxRect>& rect) {
  set(rect->x, rect->y, rect->width, rect->height);
  rect->putWeak();
  return this;
}

Ref<FlxRect> FlxRect::copyTo(const Ref<FlxRect>& rect) { return rect->set(x, y, width, height); }

Ref<FlxRect> FlxRect::floor() { return set(std::floor(x), std::floor(y), std::floor(width), std::floor(height)); }
Ref<FlxRect> FlxRect::ceil() { return set(std::ceil(x), std::ceil(y), std::ceil(width), std::ceil(height)); }
// Halves go up, also below zero: 2.5 becomes 3 and -2.5 becomes -2, where std::round would give
// -3.
Ref<FlxRect> FlxRect::round() {
  return set(std::floor(x + 0.5), std::floor(y + 0.5), std::floor(width + 0.5), std::floor(height + 0.5));
}

bool FlxRect::overlaps(const Ref<FlxRect>& rect) {
  // The comparisons are strict, so rectangles that only touch don't overlap: with x = 0 and width
  // = 10, another one at x = 10 fails 10 < 10.
  bool result = rect->x + rect->width > x && rect->x < x + width && rect->y + rect->height > y && rect->y < y + height;
  rect->putWeak();
  return result;
}

bool FlxRect::contains(const Ref<FlxRect>& rect) {
  bool result =
      rect->x >= x && rect->y >= y && rect->x + rect->width <= x + width && rect->y + rect->height <= y + height;
  rect->putWeak();
  return result;
}

// All four edges count as inside, so a point on the shared edge of two neighbours is in both.
bool FlxRect::containsXY(double px, double py) { return px >= x && px <= x + width && py >= y && py <= y + height; }

bool FlxRect::containsPoint(const Ref<FlxBasePoint>& point) {
  bool result = containsXY(point->x, point->y);
  point->putWeak();
  return result;
}

Ref<FlxRect> FlxRect::union_(const Ref<FlxRect>& rect) {
  // All sides are computed before set() overwrites x and y. (0, 0, 10, 10) and (20, 5, 10, 10)
  // give (0, 0, 30, 15). An empty rectangle isn't skipped: its position still stretches the
  // result.
  double left = std::min(x, rect->x), top = std::min(y, rect->y);
  double right = std::max(x + width, rect->x + rect->width);
  double bottom = std::max(y + height, rect->y + rect->height);
  rect->putWeak();
  return set(left, top, right - left, bottom - top);
}

Ref<FlxRect> FlxRect::intersection(const Ref<FlxRect>& rect, Ref<FlxRect> result) {
  if (!result) result = get();
  double left = std::max(x, rect->x), top = std::max(y, rect->y);
  double right = std::min(x + width, rect->x + rect->width);
  double bottom = std::min(y + height, rect->y + rect->height);
  rect->putWeak();
  // Without a common area, which includes touching edges, the result is reset to zeros, so isEmpty
  // is true for it.
  return left < right && top < bottom ? result->set(left, top, right - left, bottom - top) : result->set();
}

bool FlxRect::equals(const Ref<FlxRect>& rect) {
  auto near = [](double a, double b) { return std::abs(a - b) <= FlxPoint::EPSILON; };
  bool same = near(x, rect->x) && near(y, rect->y) && near(width, rect->width) && near(height, rect->height);
  rect->putWeak();
  return same;
}

Ref<FlxRect> FlxRect::getRotatedBounds(double degrees, Ref<FlxBasePoint> origin, Ref<FlxRect> result) {
  double ox = origin ? origin->x.value : 0, oy = origin ? origin->y.value : 0;
  if (origin) origin->putWeak();
  if (!result) result = get();
  double radians = degrees * std::numbers::pi / 180, c = std::cos(radians), s = std::sin(radians);
  double left = -ox, top = -oy, right = width - ox, bottom = height - oy;
  // A corner (a, b) relative to the origin turns into (a * c - b * s, a * s + b * c). The two
  // terms vary independently, so the smallest sum is the sum of the smallest terms, and four
  // corners need no separate handling. A 10 by 20 rectangle at (0, 0), turned by 90 degrees around
  // its corner, gives about (-20, 0, 20, 10).
  double minX = std::min(left * c, right * c) + std::min(-top * s, -bottom * s);
  double maxX = std::max(left * c, right * c) + std::max(-top * s, -bottom * s);
  double minY = std::min(left * s, right * s) + std::min(top * c, bottom * c);
  double maxY = std::max(left * s, right * s) + std::max(top * c, bottom * c);
  return result->set(x + ox + minX, y + oy + minY, maxX - minX, maxY - minY);
}

double FlxRect::set_left(double value) {
  // The width must change first, because it needs the old x. With x = 10 and width = 20, a left
  // side of 15 gives width 15, and the right side stays at 30. A value beyond the right side makes
  // the width negative.
  width -= value - x;
  return x = value;
}
double FlxRect::set_right(double value) {
  width = value - x;
  return value;
}
double FlxRect::set_top(double value) {
  height -= value - y;
  return y = value;
}
double FlxRect::set_bottom(double value) {
  height = value - y;
  return value;
}

String FlxRect::toString() {
  auto number = [](double value) { return Value(value).toString(); };
  return "(x: "_s + number(x) + " | y: "_s + number(y) + " | w: "_s + number(width) + " | h: "_s + number(height) +
         ")"_s;
}

}  // namespace flixel::math
