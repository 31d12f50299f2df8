// Objects that are used again instead of made anew. What is given back must not be touched any more.
//
//   var sparks = new FlxPool(() -> new Spark());
//   var spark = sparks.get(); ... sparks.put(spark);
#pragma once

#include "runtime/runtime.h"

namespace flixel::util {

class FlxPool : public Object {
 public:
  using Self = FlxPool;
  // A class or a function that makes one.
  void construct(const Value& constructor) { constructor_ = constructor; }

  PROPERTY_READER(int, length);  // that wait
  virtual Value get();
  // An object that has "destroy" is destroyed first. One that waits already isn't taken twice.
  virtual void put(const Value& object);
  virtual void putUnsafe(const Value& object) { free_.push(object); }
  virtual void preAllocate(int count);
  virtual Array<Value> clear() { return std::exchange(free_, Array<Value>::make()); }
  int get_length() { return free_.length(); }

 private:
  Value make_();
  Value constructor_;
  Array<Value> free_ = Array<Value>::make();
};

}  // namespace flixel::util
