// Random numbers that come out the same for the same seed, on every machine.
//
// The whole state is "currentSeed", so that it can be stored and put back.
#pragma once

#include "runtime/runtime.h"

namespace flixel::math {

class FlxRandom : public Object {
 public:
  using Self = FlxRandom;
  void construct(Null<int> initialSeed = {});

  // Any number; it is brought into the generator's range. Setting it starts the sequence anew.
  PROPERTY(int, initialSeed) = 1;
  PROPERTY_ACCESSORS(int, currentSeed);

  int resetInitialSeed();  // takes one from the clock
  // Both ends included. Numbers in "excludes" don't come; when they fill the range, "min" does.
  virtual int int_(int min = 0, int max = 0x7fffffff, const Array<int>& excludes = {});
  virtual double float_(double min = 0, double max = 1, const Array<double>& excludes = {});
  virtual double floatNormal(double mean = 0, double standardDeviation = 1);
  virtual bool bool_(double chance = 50);  // in percent
  virtual int sign(double chance = 50);    // 1 with that chance, else -1
  // An index, each as likely as its weight is large.
  virtual int weightedPick(const Array<double>& weights);
  Value getObject(const Array<Value>& objects, const Array<double>& weights = {}, int startIndex = 0,
                  Null<int> endIndex = {});
  Value pick(const Array<Value>& objects) { return getObject(objects); }
  void shuffle(const Array<Value>& array);
  // Channel by channel between the two.
  int color(Null<int> min = {}, Null<int> max = {}, Null<int> alpha = {}, bool greyScale = false);

  virtual int set_initialSeed(int value);
  virtual int get_currentSeed() { return static_cast<int>(state_); }
  virtual int set_currentSeed(int value);

 private:
  double generate();  // 0 up to, not including, 1
  uint32_t state_ = 1;
  Null<double> spare_;  // normal numbers come in pairs
};

}  // namespace flixel::math
