// Pool of objects for reuse. After put() the caller must not use the object any more.
//
//   var sparks = new FlxPool(() -> new Spark());
//   var spark = sparks.get(); ... sparks.put(spark);
#pragma once

#include "runtime/runtime.h"

namespace flixel::util {

class FlxPool : public Object {
 public:
  using Self = FlxPool;
  // "constructor" is a class, or a function that creates an object.
  void construct(const Value& constructor) { constructor_ = constructor; }

  PROPERTY_READER(int, length);  // number of free objects
  virtual Value get();
  // Calls the object's method "destroy", if it has one. Ignores objects that are in the pool already.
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
