/*
 * Stateless helpers for rounding, ranges, a fast sine and distances. The sprite distances all run
 * through the local distance() overloads, which reduce each case to the sprite's centre and one
 * position. The public functions then either cut the result to whole pixels or compare the exact
 * value with a limit.
 */
#include "flixel/math/FlxMath.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/FlxSprite.h"
#include "flixel/input/mouse/FlxMouse.h"

namespace flixel::math {

// Shifts the wanted decimals before the point, rounds and shifts back: 1.256 with precision 2
// becomes 125.6, then 126, then 1.26. Halves go up, so -2.5 with precision 0 gives -2.
double FlxMath::roundDecimal(double value, int precision) {
  double scale = std::pow(10, precision);
  return std::floor(value * scale + 0.5) / scale;
}

// Tries more and more decimals until rounding no longer changes the value: 0.25 fails with 0 and 1
// and returns 2. Stops at 16.
int FlxMath::getDecimals(double value) {
  int digits = 0;
  while (digits < 16 && std::fabs(value - roundDecimal(value, digits)) > 1e-12) ++digits;
  return digits;
}

// An empty limit is open. The maximum is applied last, so it wins if the limits are reversed:
// bound(5, 10, 3) gives 3.
double FlxMath::bound(double value, Null<double> min, Null<double> max) {
  if (min && value < *min) value = *min;
  return max && value > *max ? *max : value;
}

bool FlxMath::inBounds(double value, Null<double> min, Null<double> max) {
  return (!min || value >= *min) && (!max || value <= *max);
}

int FlxMath::wrap(int value, int min, int max) {
  // 64 bits, because the size of a wide int range doesn't fit into an int.
  int64_t range = static_cast<int64_t>(max) - min + 1;
  if (range <= 0) return min;
  // In C++ the remainder of a negative number is negative, so the range is added once more. For
  // 0..9, -1 gives -1, then 9; 12 gives 2.
  return static_cast<int>(min + ((static_cast<int64_t>(value) - min) % range + range) % range);
}

double FlxMath::maxAdd(double value, double amount, double max, double min) { return bound(value + amount, min, max); }

bool FlxMath::equal(double a, double b, double difference) { return std::fabs(a - b) <= difference; }
double FlxMath::sinh(double value) { return std::sinh(value); }

// One polynomial of degree 4 for each half of the sine wave.
double FlxMath::fastSin(double radians) {
  double n = radians * 0.3183098862;  // in multiples of pi
  // Rounds up, then clears the lowest bit to get an even number. Subtracting it removes full
  // turns, as one turn is 2 in units of pi: 2.5 becomes 0.5 and 3.2 becomes -0.8.
  auto evenCeil = [](double x) { return static_cast<double>(static_cast<int64_t>(std::ceil(x)) & ~int64_t{1}); };
  if (n > 1)
    n -= evenCeil(n);
  else if (n < -1)
    n += evenCeil(-n);
  // Hits the peak exactly: n = 0.5 gives 0.5 * 2 = 1. At n = 1 the coefficients add up to 0. The
  // line below mirrors this curve for negative n.
  if (n > 0) return n * (3.1 + n * (0.5 + n * (-7.2 + n * 3.6)));
  return n * (3.1 - n * (0.5 + n * (7.2 + n * 3.6)));
}

// All four edges count as inside, so a rectangle of size 0 still contains its corner.
bool FlxMath::pointInCoordinates(double pointX, double pointY, double x, double y, double width, double height) {
  return pointX >= x && pointX <= x + width && pointY >= y && pointY <= y + height;
}

bool FlxMath::pointInFlxRect(double pointX, double pointY, const Ref<FlxRect>& rect) {
  return pointInCoordinates(pointX, pointY, rect->x, rect->y, rect->width, rect->height);
}

double FlxMath::vectorLength(double dx, double dy) { return std::sqrt(dx * dx + dy * dy); }

namespace {
double distance(const Ref<FlxSprite>& sprite, double x, double y) {
  return FlxMath::vectorLength(sprite->x + sprite->width / 2 - x, sprite->y + sprite->height / 2 - y);
}
double distance(const Ref<FlxSprite>& a, const Ref<FlxSprite>& b) {
  return distance(a, b->x + b->width / 2, b->y + b->height / 2);
}
double distance(const Ref<FlxSprite>& sprite, const Ref<FlxBasePoint>& target) {
  double result = distance(sprite, target->x, target->y);
  // Released only after both coordinates were read, since get() may then reuse the point.
  target->putWeak();
  return result;
}
bool within(double distance, double limit, bool includeEqual) {
  return includeEqual ? distance <= limit : distance < limit;
}
}  // namespace

int FlxMath::distanceBetween(const Ref<FlxSprite>& a, const Ref<FlxSprite>& b) {
  // The cast cuts off the fraction: 4.9 becomes 4.
  return static_cast<int>(distance(a, b));
}
int FlxMath::distanceToPoint(const Ref<FlxSprite>& sprite, const Ref<FlxBasePoint>& target) {
  return static_cast<int>(distance(sprite, target));
}
int FlxMath::distanceToMouse(const Ref<FlxSprite>& sprite) {
  return static_cast<int>(distance(sprite, FlxG::mouse->x, FlxG::mouse->y));
}
bool FlxMath::isDistanceWithin(const Ref<FlxSprite>& a, const Ref<FlxSprite>& b, double limit, bool includeEqual) {
  // Uses the exact distance: 4.9 isn't within a limit of 4.5, although distanceBetween() returns
  // 4.
  return within(distance(a, b), limit, includeEqual);
}
bool FlxMath::isDistanceToPointWithin(const Ref<FlxSprite>& sprite, const Ref<FlxBasePoint>& target, double limit,
                                      bool includeEqual) {
  return within(distance(sprite, target), limit, includeEqual);
}

}  // namespace flixel::math
