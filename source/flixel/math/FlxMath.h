// Arithmetic helper functions.
#pragma once

#include "runtime/runtime.h"

namespace flixel {
class FlxSprite;
}

namespace flixel::math {

class FlxBasePoint;
class FlxRect;

class FlxMath : public Object {
 public:
  static constexpr double EPSILON = 0.0000001;
  static constexpr double SQUARE_ROOT_OF_TWO = 1.41421356237;
  // The smallest positive normal double, not the most negative one; that is -MAX_VALUE_FLOAT.
  static constexpr double MIN_VALUE_FLOAT = 2.2250738585072014e-308;
  static constexpr double MAX_VALUE_FLOAT = 1.7976931348623157e308;
  // One above the lowest 32-bit int, so that negating it gives MAX_VALUE_INT without overflow.
  static constexpr int MIN_VALUE_INT = -0x7fffffff;
  static constexpr int MAX_VALUE_INT = 0x7fffffff;

  static double roundDecimal(double value, int precision);
  static int getDecimals(double value);  // number of decimal places
  static double bound(double value, Null<double> min = {}, Null<double> max = {});
  // Unlike bound(), needs both limits.
  static double clamp(double value, double min, double max) { return bound(value, min, max); }
  static bool inBounds(double value, Null<double> min, Null<double> max);
  // The ratio isn't limited: 0.25 between 10 and 20 gives 12.5, and 1.5 goes beyond b to 25.
  static double lerp(double a, double b, double ratio) { return a + ratio * (b - a); }
  // Wraps the value around into min..max (both included). Returns min if the range is empty.
  static int wrap(int value, int min, int max);
  // Maps linearly without clamping: 5 from 0..10 to 100..200 gives 150, and 12 gives 220. start1
  // and stop1 must differ, else the division by zero yields infinity or NaN.
  static double remapToRange(double value, double start1, double stop1, double start2, double stop2) {
    return start2 + (value - start1) * ((stop2 - start2) / (stop1 - start1));
  }
  // The maximum comes before the minimum here, the reverse of bound(). Sums below 0 are raised to
  // 0 unless another minimum is given.
  static double maxAdd(double value, double amount, double max, double min = 0);

  // The cast drops the fraction, so 3.7 counts as 3 and is odd. Testing the lowest bit also works
  // for negative numbers, where % 2 would give -1.
  static bool isOdd(double value) { return static_cast<int64_t>(value) & 1; }
  static bool isEven(double value) { return !isOdd(value); }
  // Zero counts as positive, so sameSign(0, 5) is true and sameSign(0, -5) is false.
  static int signOf(double value) { return value < 0 ? -1 : 1; }
  static bool sameSign(double a, double b) { return signOf(a) == signOf(b); }
  static bool equal(double a, double b, double difference = EPSILON);
  // Returns 1, 0 or -1, as a sort function expects for ascending order.
  static int numericComparison(double a, double b) { return a > b ? 1 : a < b ? -1 : 0; }
  // Works on doubles and keeps fractions, as do minInt() and absInt().
  static double maxInt(double a, double b) { return a > b ? a : b; }
  static double minInt(double a, double b) { return a < b ? a : b; }
  static double absInt(double value) { return value > 0 ? value : -value; }
  static double sinh(double value);
  // Approximations of sin and cos that have the same result on every machine.
  static double fastSin(double radians);
  // The cosine is the sine a quarter turn ahead, so pi/2 is added.
  static double fastCos(double radians) { return fastSin(radians + 1.570796327); }

  static bool pointInCoordinates(double pointX, double pointY, double x, double y, double width, double height);
  static bool pointInFlxRect(double pointX, double pointY, const Ref<FlxRect>& rect);
  static double dotProduct(double ax, double ay, double bx, double by) { return ax * bx + ay * by; }
  static double vectorLength(double dx, double dy);
  // Distance from the sprite's centre to the other sprite's centre, the point or the mouse, in whole pixels.
  static int distanceBetween(const Ref<FlxSprite>& a, const Ref<FlxSprite>& b);
  // Releases the target if it is a weak point, as does isDistanceToPointWithin().
  static int distanceToPoint(const Ref<FlxSprite>& sprite, const Ref<FlxBasePoint>& target);
  static int distanceToMouse(const Ref<FlxSprite>& sprite);
  // The limit itself counts as within only if includeEqual is true.
  static bool isDistanceWithin(const Ref<FlxSprite>& a, const Ref<FlxSprite>& b, double distance,
                               bool includeEqual = false);
  static bool isDistanceToPointWithin(const Ref<FlxSprite>& sprite, const Ref<FlxBasePoint>& target, double distance,
                                      bool includeEqual = false);
};

}  // namespace flixel::math
