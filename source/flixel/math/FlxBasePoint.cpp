/*
 * Implements point arithmetic and the pool that recycles short-lived points. get() takes a point
 * from one shared vector or makes a new one, and put() hands it back. Methods that change a point
 * go through set(), so subclasses can react. Methods that only read a point or rect argument
 * release it with putWeak() after the last read, so a caller must not use a weak argument again.
 * The operator functions at the end are built from these parts.
 */
#include <cmath>
#include <numbers>

#include "flixel/math/FlxPoint.h"
#include "flixel/math/FlxRect.h"

namespace flixel::math {

namespace {

constexpr double kDegrees = 180 / std::numbers::pi;
// At this size put() does nothing, and a further point lives only as long as its remaining
// references.
constexpr size_t kPoolLimit = 4096;

// Created on first use, so static initialisers elsewhere can already call get() and put().
std::vector<Ref<FlxBasePoint>>& pool() {
  static auto* points = new std::vector<Ref<FlxBasePoint>>();  // leaked on purpose, to outlive every static object
  return *points;
}

String number(double value) { return Value(value).toString(); }

}  // namespace

const Ref<FlxBasePoint> FlxPoint::_point1 = make<FlxBasePoint>();
const Ref<FlxBasePoint> FlxPoint::_point2 = make<FlxBasePoint>();
const Ref<FlxBasePoint> FlxPoint::_point3 = make<FlxBasePoint>();

// Takes the most recently returned point first. Each round removes one point, so the loop ends
// with a reusable point or an empty pool.
Ref<FlxBasePoint> FlxPoint::get(double x, double y) {
  std::vector<Ref<FlxBasePoint>>& points = pool();
  while (!points.empty()) {
    // Moving the reference out leaves the count at 1 if nobody else holds the point, which the
    // test below relies on.
    Ref<FlxBasePoint> point = std::move(points.back());
    points.pop_back();
    // Also cleared for a point that is skipped, so that its holder can put() it again later.
    point->_inPool = false;
    if (point->references() > 1) continue;  // put() was called too early: still referenced elsewhere
    point->_weak = false;
    point->x.value = x;
    point->y.value = y;
    return point;
  }
  return make<FlxBasePoint>(x, y);
}

// Good for one use: the first function that calls putWeak() on the point returns it to the pool.
Ref<FlxBasePoint> FlxPoint::weak(double x, double y) {
  Ref<FlxBasePoint> point = get(x, y);
  point->_weak = true;
  return point;
}

// Includes points that get() will skip because they are still referenced.
int FlxPoint::pooled() { return static_cast<int>(pool().size()); }

// A second put() is ignored, so a point takes up at most one place in the pool.
void FlxBasePoint::put() {
  if (_inPool || pool().size() >= kPoolLimit) return;
  _inPool = true;
  _weak = false;
  pool().push_back(this);
}

Ref<FlxBasePoint> FlxBasePoint::set(double x, double y) {
  this->x = x;
  this->y = y;
  return this;
}

Ref<FlxBasePoint> FlxBasePoint::addPoint(const Ref<FlxBasePoint>& point) {
  Ref<FlxBasePoint> self = add(point->x, point->y);
  point->putWeak();
  return self;
}

Ref<FlxBasePoint> FlxBasePoint::subtractPoint(const Ref<FlxBasePoint>& point) {
  Ref<FlxBasePoint> self = subtract(point->x, point->y);
  point->putWeak();
  return self;
}

Ref<FlxBasePoint> FlxBasePoint::scalePoint(const Ref<FlxBasePoint>& point) {
  // Passes a plain double for y, since scale() takes a Null<double> there and would use x for both
  // axes if it were empty.
  Ref<FlxBasePoint> self = scale(point->x, point->y.value);
  point->putWeak();
  return self;
}

Ref<FlxBasePoint> FlxBasePoint::copyFrom(const Ref<FlxBasePoint>& point) {
  Ref<FlxBasePoint> self = set(point->x, point->y);
  point->putWeak();
  return self;
}

// Without a target the copy comes from the pool. clone() takes this path.
Ref<FlxBasePoint> FlxBasePoint::copyTo(Ref<FlxBasePoint> point) {
  return point ? point->set(x, y) : FlxPoint::get(x, y);
}

Ref<FlxBasePoint> FlxBasePoint::floor() { return set(std::floor(x), std::floor(y)); }
Ref<FlxBasePoint> FlxBasePoint::ceil() { return set(std::ceil(x), std::ceil(y)); }
// Halves go up, also below zero: 2.5 becomes 3 and -2.5 becomes -2, where std::round would give
// -3.
Ref<FlxBasePoint> FlxBasePoint::round() { return set(std::floor(x + 0.5), std::floor(y + 0.5)); }

// (3, 4) has length 5 and becomes (0.6, 0.8). A vector of length 0 stays as it is, which avoids
// dividing by zero.
Ref<FlxBasePoint> FlxBasePoint::normalize() {
  double size = get_length();
  return size > 0 ? set(x / size, y / size) : Ref<FlxBasePoint>(this);
}

// Compares each axis on its own, and a difference of exactly EPSILON still counts as equal.
bool FlxBasePoint::equals(const Ref<FlxBasePoint>& point) {
  bool same = std::abs(x - point->x) <= FlxPoint::EPSILON && std::abs(y - point->y) <= FlxPoint::EPSILON;
  point->putWeak();
  return same;
}

bool FlxBasePoint::isZero() { return std::abs(x) < FlxPoint::EPSILON && std::abs(y) < FlxPoint::EPSILON; }

double FlxBasePoint::dot(const Ref<FlxBasePoint>& point) {
  double product = x * point->x + y * point->y;
  point->putWeak();
  return product;
}

double FlxBasePoint::distanceTo(const Ref<FlxBasePoint>& point) {
  double distance = std::hypot(point->x - x, point->y - y);
  point->putWeak();
  return distance;
}

// The result is between -pi and pi. As y grows downwards, a target straight below gives +pi/2.
double FlxBasePoint::radiansTo(const Ref<FlxBasePoint>& point) {
  double angle = std::atan2(point->y - y, point->x - x);
  point->putWeak();
  return angle;
}

// radiansTo() already releases the point, so it must not be released here again.
double FlxBasePoint::degreesTo(const Ref<FlxBasePoint>& point) { return radiansTo(point) * kDegrees; }

Ref<FlxBasePoint> FlxBasePoint::rotateByRadians(double radians) {
  double c = std::cos(radians), s = std::sin(radians);
  // Both results are computed before set() changes x, so the new x can't slip into the formula for
  // y. Example: (1, 0) turned by pi/2 gives (0, 1).
  return set(x * c - y * s, x * s + y * c);
}

Ref<FlxBasePoint> FlxBasePoint::rotateByDegrees(double degrees) { return rotateByRadians(degrees / kDegrees); }

// Rotates the offset from the pivot, then adds the pivot again. Example: (3, 1) around (1, 1) by
// pi/2 has the offset (2, 0), which turns into (0, 2), so the result is (1, 3).
Ref<FlxBasePoint> FlxBasePoint::pivotRadians(const Ref<FlxBasePoint>& pivot, double radians) {
  double c = std::cos(radians), s = std::sin(radians);
  double dx = x - pivot->x, dy = y - pivot->y;
  Ref<FlxBasePoint> self = set(pivot->x + dx * c - dy * s, pivot->y + dx * s + dy * c);
  pivot->putWeak();
  return self;
}

Ref<FlxBasePoint> FlxBasePoint::pivotDegrees(const Ref<FlxBasePoint>& pivot, double degrees) {
  return pivotRadians(pivot, degrees / kDegrees);
}

bool FlxBasePoint::inCoords(double left, double top, double width, double height) {
  return x >= left && x <= left + width && y >= top && y <= top + height;
}

bool FlxBasePoint::inRect(const Ref<FlxRect>& rect) {
  bool inside = inCoords(rect->x, rect->y, rect->width, rect->height);
  rect->putWeak();
  return inside;
}

double FlxBasePoint::get_length() { return std::hypot(x.value, y.value); }

// Scales by the ratio of the lengths: (3, 4) set to 10 is scaled by 2 to (6, 8). A zero vector has
// no direction to extend and stays zero.
double FlxBasePoint::set_length(double value) {
  double old = get_length();
  if (old > 0) scale(value / old);
  return value;
}

double FlxBasePoint::get_degrees() { return get_radians() * kDegrees; }
double FlxBasePoint::set_degrees(double value) { return set_radians(value / kDegrees) * kDegrees; }
// Vectors within EPSILON of zero report the angle 0 instead of one made of rounding noise.
double FlxBasePoint::get_radians() { return isZero() ? 0 : std::atan2(y, x); }

double FlxBasePoint::set_radians(double value) {
  // The length must be read before set() replaces the coordinates it is computed from.
  double size = get_length();
  set(std::cos(value) * size, std::sin(value) * size);
  return value;
}

String FlxBasePoint::toString() { return "(x: "_s + number(x) + " | y: "_s + number(y) + ")"_s; }

namespace {

// The result is taken from the pool before the operands go back, so it can't be one of them. If a
// and b are the same weak point, the first put() clears _weak and the second putWeak() does
// nothing.
Ref<FlxBasePoint> used(Ref<FlxBasePoint> result, const Ref<FlxBasePoint>& a, const Ref<FlxBasePoint>& b) {
  a->putWeak();
  if (b) b->putWeak();
  return result;
}

}  // namespace

Ref<FlxBasePoint> FlxPoint::plusOp(const Ref<FlxBasePoint>& a, const Ref<FlxBasePoint>& b) {
  return used(get(a->x + b->x, a->y + b->y), a, b);
}
Ref<FlxBasePoint> FlxPoint::minusOp(const Ref<FlxBasePoint>& a, const Ref<FlxBasePoint>& b) {
  return used(get(a->x - b->x, a->y - b->y), a, b);
}
Ref<FlxBasePoint> FlxPoint::scaleOp(const Ref<FlxBasePoint>& a, double factor) {
  return used(get(a->x * factor, a->y * factor), a, nullptr);
}
Ref<FlxBasePoint> FlxPoint::divideOp(const Ref<FlxBasePoint>& a, double divisor) { return scaleOp(a, 1 / divisor); }
// Changes and returns a itself; only b is released if it is weak.
Ref<FlxBasePoint> FlxPoint::plusEqualOp(const Ref<FlxBasePoint>& a, const Ref<FlxBasePoint>& b) {
  return a->addPoint(b);
}
Ref<FlxBasePoint> FlxPoint::minusEqualOp(const Ref<FlxBasePoint>& a, const Ref<FlxBasePoint>& b) {
  return a->subtractPoint(b);
}
Ref<FlxBasePoint> FlxPoint::scaleEqualOp(const Ref<FlxBasePoint>& a, double factor) { return a->scale(factor); }

// The weak copy of b gives plusOp() a point of the right type and goes back to the pool inside
// that call.
Ref<FlxBasePoint> FlxPoint::plusFlashOp(const Ref<FlxBasePoint>& a, const Ref<openfl::geom::Point>& b) {
  return plusOp(a, weak(b->x, b->y));
}
Ref<FlxBasePoint> FlxPoint::minusFlashOp(const Ref<FlxBasePoint>& a, const Ref<openfl::geom::Point>& b) {
  return minusOp(a, weak(b->x, b->y));
}
Ref<FlxBasePoint> FlxPoint::minusFlashOp2(const Ref<openfl::geom::Point>& a, const Ref<FlxBasePoint>& b) {
  return minusOp(weak(a->x, a->y), b);
}
Ref<FlxBasePoint> FlxPoint::plusEqualFlashOp(const Ref<FlxBasePoint>& a, const Ref<openfl::geom::Point>& b) {
  return a->add(b->x, b->y);
}
Ref<FlxBasePoint> FlxPoint::minusEqualFlashOp(const Ref<FlxBasePoint>& a, const Ref<openfl::geom::Point>& b) {
  return a->subtract(b->x, b->y);
}

}  // namespace flixel::math
