/*
 * Computes easing curves as pure functions from a time fraction t to a progress value, with no
 * state between calls. One curve of each family is written out, and a macro derives the other two
 * from it through the templates, so a change to that formula changes the whole family.
 */
#include "flixel/tweens/FlxEase.h"

#include <cmath>
#include <numbers>

namespace flixel::tweens {

namespace {
constexpr double pi = std::numbers::pi;

// A family of curves is defined by its "in" curve: "out" is the same curve reversed, "inOut" joins both at half size.
template <double (*In)(double)>
double out(double t) {
  return 1 - In(1 - t);
}
template <double (*In)(double)>
double inOut(double t) {
  // With quadIn, t = 0.75 gives 1 - In(0.5) / 2 = 0.875.
  return t < 0.5 ? In(2 * t) / 2 : 1 - In(2 - 2 * t) / 2;
}
// The smoothStep families are defined by their "inOut" curve: "in" and "out" are its halves.
template <double (*Whole)(double)>
double firstHalf(double t) {
  return 2 * Whole(t / 2);
}
template <double (*Whole)(double)>
double secondHalf(double t) {
  // Rescales the upper half to start at 0: for smoothStep, t = 0.5 gives 2 * 0.84375 - 1 = 0.6875.
  return 2 * Whole(t / 2 + 0.5) - 1;
}
}  // namespace

#define EASE_FAMILY(name)                                                   \
  double FlxEase::name##Out(double t) { return out<FlxEase::name##In>(t); } \
  double FlxEase::name##InOut(double t) { return inOut<FlxEase::name##In>(t); }
#define STEP_FAMILY(name)                                                           \
  double FlxEase::name##In(double t) { return firstHalf<FlxEase::name##InOut>(t); } \
  double FlxEase::name##Out(double t) { return secondHalf<FlxEase::name##InOut>(t); }

double FlxEase::linear(double t) { return t; }
double FlxEase::quadIn(double t) { return t * t; }
EASE_FAMILY(quad)
double FlxEase::cubeIn(double t) { return t * t * t; }
EASE_FAMILY(cube)
double FlxEase::quartIn(double t) { return t * t * t * t; }
EASE_FAMILY(quart)
double FlxEase::quintIn(double t) { return t * t * t * t * t; }
EASE_FAMILY(quint)

double FlxEase::smoothStepInOut(double t) { return t * t * (3 - 2 * t); }
STEP_FAMILY(smoothStep)
double FlxEase::smootherStepInOut(double t) { return t * t * t * (t * (t * 6 - 15) + 10); }
STEP_FAMILY(smootherStep)

double FlxEase::sineIn(double t) { return 1 - std::cos(t * pi / 2); }
EASE_FAMILY(sine)
double FlxEase::circIn(double t) { return 1 - std::sqrt(std::fmax(0, 1 - t * t)); }
EASE_FAMILY(circ)
double FlxEase::expoIn(double t) { return t <= 0 ? 0 : std::exp2(10 * (t - 1)); }
EASE_FAMILY(expo)
double FlxEase::backIn(double t) { return t * t * (2.70158 * t - 1.70158); }
EASE_FAMILY(back)

double FlxEase::bounceIn(double t) {
  // Four parabolas. The curve is 0 where they meet.
  constexpr double n = 2.75;
  double u = 1 - t;
  // Picks the parabola by its centre and lowest value: t = 0.5 gives u = 0.5, middle 0.545 and
  // height 0.75, so the result is 1 - 0.765625 = 0.234375.
  double middle = u < 1 / n ? 0 : u < 2 / n ? 1.5 / n : u < 2.5 / n ? 2.25 / n : 2.625 / n;
  double height = u < 1 / n ? 0 : u < 2 / n ? 0.75 : u < 2.5 / n ? 0.9375 : 0.984375;
  return 1 - (n * n * (u - middle) * (u - middle) + height);
}
EASE_FAMILY(bounce)

double FlxEase::elasticIn(double t) {
  // At t = 0 the formula below gives about -0.001, so the ends are returned directly.
  if (t <= 0 || t >= 1) return t <= 0 ? 0 : 1;
  constexpr double period = 0.4;
  return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * pi / period);
}
EASE_FAMILY(elastic)

}  // namespace flixel::tweens
