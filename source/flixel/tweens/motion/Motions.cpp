/*
 * Moves an object along lines, curves, circles and paths. Each tween() stores the shape and calls
 * prepare(), which can turn a speed into a duration by means of the shape's length. At each step,
 * Motion::apply() lets place() compute x and y from scale, then moves the object there. The
 * object's immovable flag is changed by begin() and put back by restoreImmovable(). Without an
 * object, only the tween's own x and y change.
 */
#include "flixel/tweens/motion/Motions.h"

#include <cmath>
#include <numbers>

#include "flixel/FlxObject.h"

namespace flixel::tweens::motion {

namespace {

// A quadratic Bézier curve in one dimension: a at t = 0, c at t = 1, pulled towards b in between.
// For a = 0, b = 10, c = 0 and t = 0.5 it gives 5.
double quadAt(double a, double b, double c, double t) {
  return a * (1 - t) * (1 - t) + b * 2 * (1 - t) * t + c * t * t;
}

// Approximates the curve's length by 20 straight lines: the error is too small to be seen.
double quadLength(const double (&x)[3], const double (&y)[3]) {
  double length = 0, lastX = x[0], lastY = y[0];
  for (int i = 1; i <= 20; ++i) {
    double nextX = quadAt(x[0], x[1], x[2], i / 20.0), nextY = quadAt(y[0], y[1], y[2], i / 20.0);
    length += std::hypot(nextX - lastX, nextY - lastY);
    lastX = nextX;
    lastY = nextY;
  }
  return length;
}

}  // namespace

Ref<Motion> Motion::setObject(const Ref<FlxObject>& object) {
  object_ = object;
  return this;
}

void Motion::prepare(const Ref<FlxObject>& object, double length, double durationOrSpeed, bool useDuration) {
  setObject(object);
  // A length of 300 at speed 150 takes 2 seconds. A speed of 0 or less gives duration 0, which
  // avoids a division by zero or a negative time.
  duration = useDuration ? durationOrSpeed : durationOrSpeed > 0 ? length / durationOrSpeed : 0;
}

// Makes the object immovable during the tween, or collisions would move it.
void Motion::begin() {
  if (!object_) return;
  // Keeps the first recorded value if begin() runs again before a restore: by then the flag is
  // true because of this tween, not because of the object's owner.
  wasImmovable_ = wasImmovable_.value_or(object_->immovable);
  object_->immovable = true;
}

void Motion::restoreImmovable() {
  if (object_ && wasImmovable_) object_->immovable = *wasImmovable_;
  // Emptied so that a later destroy() does not overwrite a value that was set after the motion
  // ended.
  wasImmovable_ = {};
}

void Motion::apply() {
  place();
  if (object_) object_->setPosition(x, y);
  // Endless motions keep the object immovable from round to round, until destroy() restores it.
  if (finished && !isEndless()) restoreImmovable();
}

bool Motion::isTweenOf(const Value& object, const String& field) {
  return object_ && object == Value(object_) && (!field || field == "x" || field == "y");
}

Value Motion::target() const { return Value(object_); }

void Motion::destroy() {
  // Must come before object_ is cleared, or the flag could not be put back.
  restoreImmovable();
  FlxTween::destroy();
  object_ = nullptr;
}

Ref<LinearMotion> LinearMotion::tween(const Ref<FlxObject>& object, double fromX, double fromY, double toX, double toY,
                                      double durationOrSpeed, bool useDuration) {
  x = fromX_ = fromX;
  y = fromY_ = fromY;
  toX_ = toX;
  toY_ = toY;
  prepare(object, std::hypot(toX - fromX, toY - fromY), durationOrSpeed, useDuration);
  return this;
}

void LinearMotion::place() {
  x = fromX_ + scale * (toX_ - fromX_);
  y = fromY_ + scale * (toY_ - fromY_);
}

Ref<CubicMotion> CubicMotion::tween(const Ref<FlxObject>& object, double fromX, double fromY, double aX, double aY,
                                    double bX, double bY, double toX, double toY, double duration) {
  x = x_[0] = fromX, x_[1] = aX, x_[2] = bX, x_[3] = toX;
  y = y_[0] = fromY, y_[1] = aY, y_[2] = bY, y_[3] = toY;
  // The length of 0 has no effect, because with useDuration the duration is taken as it is.
  prepare(object, 0, duration, true);
  return this;
}

void CubicMotion::place() {
  double u = 1 - scale;
  auto at = [&](const double(&p)[4]) {
    return u * u * u * p[0] + 3 * u * u * scale * p[1] + 3 * u * scale * scale * p[2] + scale * scale * scale * p[3];
  };
  x = at(x_);
  y = at(y_);
}

Ref<QuadMotion> QuadMotion::tween(const Ref<FlxObject>& object, double fromX, double fromY, double controlX,
                                  double controlY, double toX, double toY, double durationOrSpeed, bool useDuration) {
  x = x_[0] = fromX, x_[1] = controlX, x_[2] = toX;
  y = y_[0] = fromY, y_[1] = controlY, y_[2] = toY;
  prepare(object, quadLength(x_, y_), durationOrSpeed, useDuration);
  return this;
}

void QuadMotion::place() {
  x = quadAt(x_[0], x_[1], x_[2], scale);
  y = quadAt(y_[0], y_[1], y_[2], scale);
}

Ref<CircularMotion> CircularMotion::tween(const Ref<FlxObject>& object, double centerX, double centerY, double radius,
                                          double angle, bool clockwise, double durationOrSpeed, bool useDuration) {
  centerX_ = centerX;
  centerY_ = centerY;
  radius_ = radius;
  this->angle = startAngle_ = angle;
  direction_ = clockwise ? 1 : -1;
  // The length is the whole circumference, since place() makes one full turn: radius 100 at speed
  // 314 takes about 2 seconds.
  prepare(object, 2 * std::numbers::pi * radius, durationOrSpeed, useDuration);
  return this;
}

void CircularMotion::place() {
  // In degrees. As y grows downwards on the screen, a growing angle turns clockwise: from 90, a
  // scale of 0.25 leads to 180 clockwise and to 0 the other way.
  angle = startAngle_ + 360 * scale * direction_;
  double radians = angle * std::numbers::pi / 180;
  x = centerX_ + radius_ * std::cos(radians);
  y = centerY_ + radius_ * std::sin(radians);
}

Ref<LinearPath> LinearPath::tween(const Ref<FlxObject>& object, const Array<Ref<FlxBasePoint>>& points,
                                  double durationOrSpeed, bool useDuration) {
  if (!points || points.length() <= pointsInPart()) throwError("A path needs more points");
  this->points = points;
  x = points[0]->x;
  y = points[0]->y;
  ends_.clear();
  double length = 0;
  // Stores the distance from the path's start to the end of each part, so parts of 30 and 50
  // pixels give 30 and 80. The last point of a part is the first of the next one.
  for (int i = 0; i + pointsInPart() < points.length(); i += pointsInPart()) ends_.push_back(length += lengthOf(i));
  prepare(object, length, durationOrSpeed, useDuration);
  return this;
}

double LinearPath::lengthOf(int point) const {
  return std::hypot(points[point + 1]->x - points[point]->x, points[point + 1]->y - points[point]->y);
}

// Returns the index of the current part's first point and the share of that part already covered.
// With ends_ of 30 and 80, scale 0.5 means 40 pixels: the second part, with a share of (40 - 30) /
// 50 = 0.2.
std::pair<int, double> LinearPath::position() const {
  if (ends_.empty()) throwError("A path needs points");
  double way = scale * ends_.back();
  size_t part = 0;
  while (part + 1 < ends_.size() && way > ends_[part]) ++part;
  double start = part > 0 ? ends_[part - 1] : 0, length = ends_[part] - start;
  // A part without length, made by equal points, counts as covered, which avoids a division by
  // zero.
  return {static_cast<int>(part) * pointsInPart(), length > 0 ? (way - start) / length : 1};
}

void LinearPath::place() {
  auto [point, share] = position();
  Ref<FlxBasePoint> from = points[point], to = points[point + 1];
  x = from->x + share * (to->x - from->x);
  y = from->y + share * (to->y - from->y);
}

double QuadPath::lengthOf(int point) const {
  // The three points of a part are its start, its control point and its end.
  Ref<FlxBasePoint> a = points[point], b = points[point + 1], c = points[point + 2];
  return quadLength({a->x, b->x, c->x}, {a->y, b->y, c->y});
}

void QuadPath::place() {
  auto [point, share] = position();
  Ref<FlxBasePoint> a = points[point], b = points[point + 1], c = points[point + 2];
  x = quadAt(a->x, b->x, c->x, share);
  y = quadAt(a->y, b->y, c->y, share);
}

}  // namespace flixel::tweens::motion
