/*
 * Hands out the object that was returned last, or creates one when none is free.
 */
#include "flixel/util/FlxPool.h"

#include "runtime/Reflect.h"

namespace flixel::util {

Value FlxPool::make_() {
  if (auto* type = objectAs<Class>(constructor_.object())) return type->create(nullptr, 0);
  return constructor_.to<Function>()();
}

Value FlxPool::get() { return free_.isEmpty() ? make_() : free_.pop(); }

void FlxPool::put(const Value& object) {
  // A second entry for the same object would let two calls of get() hand it out twice.
  if (object.isNull() || free_.contains(object)) return;
  if (Reflect::hasField(object, "destroy")) Reflect::invoke(object, "destroy", nullptr, 0);
  free_.push(object);
}

void FlxPool::preAllocate(int count) {
  for (int i = 0; i < count; ++i) free_.push(make_());
}

}  // namespace flixel::util
