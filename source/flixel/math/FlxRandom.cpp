/*
 * Draws random numbers from one state, which generate() advances by a step per call. Integers,
 * floats, weighted picks, shuffles and colours are built on it, so the number and order of draws
 * decide what a seed produces: an added or dropped call shifts everything after it. Setting a seed
 * goes through inRange(), which keeps the state valid.
 */
#include "flixel/math/FlxRandom.h"

#include <chrono>
#include <cmath>
#include <numbers>

#include "flixel/util/FlxColor.h"

namespace flixel::math {

namespace {
// Lehmer generator: state = state * 48271 mod (2^31 - 1) reaches every state except 0 before it repeats.
constexpr uint32_t modulus = 0x7fffffff;

uint32_t inRange(int seed) {
  // Adding the modulus makes negative seeds positive: -1 becomes 2147483646. 64 bits keep the sum
  // from overflowing.
  int64_t wrapped = (seed % static_cast<int64_t>(modulus) + modulus) % modulus;
  return wrapped == 0 ? 1 : static_cast<uint32_t>(wrapped);  // a state of 0 would never change
}
}  // namespace

void FlxRandom::construct(Null<int> initialSeed) {
  if (initialSeed)
    set_initialSeed(*initialSeed);
  else
    resetInitialSeed();
}

int FlxRandom::set_initialSeed(int value) {
  set_currentSeed(value);
  // Stores the mapped seed, not the argument: 0 is stored as 1.
  return initialSeed.value = get_currentSeed();
}

int FlxRandom::set_currentSeed(int value) {
  state_ = inRange(value);
  // A leftover from the old sequence would otherwise be the first result of floatNormal() after
  // seeding.
  spare_ = {};
  return get_currentSeed();
}

int FlxRandom::resetInitialSeed() {
  auto now = std::chrono::steady_clock::now().time_since_epoch().count();
  return set_initialSeed(static_cast<int>(now % modulus));
}

double FlxRandom::generate() {
  // The product needs up to 47 bits, hence the 64-bit factor.
  state_ = static_cast<uint32_t>(state_ * uint64_t{48271} % modulus);
  // The state is between 1 and modulus - 1, so subtracting 1 makes 0 possible and keeps the result
  // below 1.
  return (state_ - 1) / static_cast<double>(modulus - 1);
}

int FlxRandom::int_(int min, int max, const Array<int>& excludes) {
  if (min > max) std::swap(min, max);
  // The range is computed as a double because max - min + 1 can overflow an int.
  auto draw = [&] { return static_cast<int>(min + std::floor(generate() * (static_cast<double>(max) - min + 1))); };
  if (!excludes || excludes.isEmpty()) return draw();
  // Tries up to 100 random numbers. If all of these are excluded, takes the next higher number that isn't excluded.
  int value = draw();
  for (int tries = 0; tries < 100 && excludes.contains(value); ++tries) value = draw();
  for (int steps = 0; excludes.contains(value); ++steps) {
    // More excluded values in a row than the list has entries means that the search has gone round
    // the whole range.
    if (steps > excludes.length()) return min;
    value = value == max ? min : value + 1;
  }
  return value;
}

// Draws again while the value is excluded. If both limits are equal, a new draw couldn't differ,
// so that value is returned even if excluded.
double FlxRandom::float_(double min, double max, const Array<double>& excludes) {
  if (min > max) std::swap(min, max);
  double value = min + generate() * (max - min);
  while (min < max && excludes && excludes.contains(value)) value = min + generate() * (max - min);
  return value;
}

double FlxRandom::floatNormal(double mean, double standardDeviation) {
  if (!spare_) {
    // 1 - generate() is above 0, so the logarithm stays finite.
    double radius = std::sqrt(-2 * std::log(1 - generate()));
    double angle = 2 * std::numbers::pi * generate();
    // Stored without mean and deviation, so the next call can apply its own.
    spare_ = radius * std::sin(angle);
    return mean + standardDeviation * radius * std::cos(angle);
  }
  double normal = *spare_;
  spare_ = {};
  return mean + standardDeviation * normal;
}

// 0 is never true and 100 is always true, because generate() can be 0 but not 1.
bool FlxRandom::bool_(double chance) { return generate() * 100 < chance; }
int FlxRandom::sign(double chance) { return bool_(chance) ? 1 : -1; }

int FlxRandom::weightedPick(const Array<double>& weights) {
  double total = 0;
  for (double weight : weights) total += weight;
  // With weights 1 and 3, a draw of 0.5 gives 2. Subtracting 1 leaves 1, subtracting 3 leaves -2,
  // so index 1 is picked.
  double pick = generate() * total;
  for (int i = 0; i < weights.length(); ++i)
    if ((pick -= weights[i]) < 0) return i;
  // Reached if no weight brings the pick below 0, for example when all weights are 0.
  return weights.length() - 1;
}

Value FlxRandom::getObject(const Array<Value>& objects, const Array<double>& weights, int startIndex,
                           Null<int> endIndex) {
  if (!objects || objects.isEmpty()) return {};
  int last = std::clamp(endIndex.value_or(objects.length() - 1), 0, objects.length() - 1);
  // A start beyond the end is pulled back to the last allowed index.
  int first = std::clamp(startIndex, 0, last);
  if (!weights) return objects[int_(first, last)];
  // The slice covers the same indices as the allowed objects, so the picked index counts from
  // first.
  return objects[first + weightedPick(weights.slice(first, last + 1))];
}

void FlxRandom::shuffle(const Array<Value>& array) {
  for (int i = array.length() - 1; i > 0; --i) {
    // Position i is included, so an element can stay in place; without that, some orders could
    // never occur.
    int other = int_(0, i);
    Value value = array[i];
    array.object()->set(i, array[other]);
    array.object()->set(other, value);
  }
}

int FlxRandom::color(Null<int> min, Null<int> max, Null<int> alpha, bool greyScale) {
  // The defaults are opaque black and opaque white, so alpha stays 255 unless a limit changes it.
  util::FlxColor low = min.value_or(0xff000000), high = max.value_or(-1);
  int red = int_(low.red(), high.red());
  int green = greyScale ? red : int_(low.green(), high.green());
  int blue = greyScale ? red : int_(low.blue(), high.blue());
  return util::FlxColor::fromRGB(red, green, blue, alpha ? *alpha : int_(low.alpha(), high.alpha()));
}

}  // namespace flixel::math
