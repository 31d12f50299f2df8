// Mathematical functions for scripts and C++. Inline, because they are called in every frame.
#pragma once

#include <cmath>
#include <limits>

#include "runtime/Std.h"

// Stateless wrappers around the C++ math library. floor(), ceil() and round() pass their result
// through Std::int_() and return an int, while ffloor(), fceil() and fround() keep the double,
// which suits values beyond the range of int. Angles are in radians.
class Math : public Object {
 public:
  static constexpr double PI = 3.14159265358979323846;
  static constexpr double NaN = std::numeric_limits<double>::quiet_NaN();
  static constexpr double POSITIVE_INFINITY = std::numeric_limits<double>::infinity();
  static constexpr double NEGATIVE_INFINITY = -std::numeric_limits<double>::infinity();

  static double abs(double x) { return std::fabs(x); }
  // min and max return NaN if one of the arguments is NaN.
  static double min(double a, double b) { return a < b || a != a ? a : b; }
  // If a is NaN, a != a selects it; if only b is NaN, both tests fail and b is returned.
  static double max(double a, double b) { return a > b || a != a ? a : b; }

  static int floor(double x) { return Std::int_(std::floor(x)); }
  static int ceil(double x) { return Std::int_(std::ceil(x)); }
  // Halves go up, also below zero: 2.5 gives 3 and -2.5 gives -2, where std::round would give -3.
  static int round(double x) { return Std::int_(std::floor(x + 0.5)); }
  static double ffloor(double x) { return std::floor(x); }
  static double fceil(double x) { return std::ceil(x); }
  static double fround(double x) { return std::floor(x + 0.5); }

  static double sqrt(double x) { return std::sqrt(x); }
  static double pow(double x, double exponent) { return std::pow(x, exponent); }
  static double exp(double x) { return std::exp(x); }
  static double log(double x) { return std::log(x); }
  static double sin(double x) { return std::sin(x); }
  static double cos(double x) { return std::cos(x); }
  static double tan(double x) { return std::tan(x); }
  static double asin(double x) { return std::asin(x); }
  static double acos(double x) { return std::acos(x); }
  static double atan(double x) { return std::atan(x); }
  static double atan2(double y, double x) { return std::atan2(y, x); }

  static double random() { return Std::random(); }  // 0 to just below 1
  static bool isFinite(double x) { return std::isfinite(x); }
  // NaN is the only value that differs from itself.
  static bool isNaN(double x) { return x != x; }
};
