// Pseudo-random number generator. The same seed gives the same sequence on every machine.
//
// "currentSeed" is the state of the generator: store it to continue the sequence from there later.
#pragma once

#include "runtime/runtime.h"

namespace flixel::math {

class FlxRandom : public Object {
 public:
  using Self = FlxRandom;
  void construct(Null<int> initialSeed = {});

  // Both seeds accept any number, which is mapped to the generator's range. Setting initialSeed restarts the sequence.
  PROPERTY(int, initialSeed) = 1;
  PROPERTY_ACCESSORS(int, currentSeed);

  int resetInitialSeed();  // takes a seed from the clock
  // Both limits are included. Numbers in "excludes" are never returned, unless all numbers of the range are excluded:
  // then the result is "min".
  virtual int int_(int min = 0, int max = 0x7fffffff, const Array<int>& excludes = {});
  virtual double float_(double min = 0, double max = 1, const Array<double>& excludes = {});
  virtual double floatNormal(double mean = 0, double standardDeviation = 1);
  virtual bool bool_(double chance = 50);  // in percent
  virtual int sign(double chance = 50);    // 1 with that chance, else -1
  // Returns an index. Its probability is proportional to its weight.
  virtual int weightedPick(const Array<double>& weights);
  Value getObject(const Array<Value>& objects, const Array<double>& weights = {}, int startIndex = 0,
                  Null<int> endIndex = {});
  Value pick(const Array<Value>& objects) { return getObject(objects); }
  void shuffle(const Array<Value>& array);
  // Returns a random colour: each channel is between the same channels of "min" and "max".
  int color(Null<int> min = {}, Null<int> max = {}, Null<int> alpha = {}, bool greyScale = false);

  virtual int set_initialSeed(int value);
  virtual int get_currentSeed() { return static_cast<int>(state_); }
  virtual int set_currentSeed(int value);

 private:
  double generate();  // at least 0 and below 1
  uint32_t state_ = 1;
  Null<double> spare_;  // second result of the Box-Muller transform, for the next call of floatNormal()
};

}  // namespace flixel::math
