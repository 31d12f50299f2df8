// Destroys an object and clears the variable that held it, in one line:  sprite = FlxDestroyUtil.destroy(sprite);
#pragma once

#include "runtime/Reflect.h"

namespace flixel::util {

class FlxDestroyUtil : public Object {
 public:
  // Accepts any object with a method "destroy". Always returns null.
  static Value destroy(const Value& object) {
    if (!object.isNull()) Reflect::invoke(object, "destroy", nullptr, 0);
    return {};
  }
  static Array<Value> destroyArray(const Array<Value>& array) {
    for (Value object : array.copy()) destroy(object);
    return nullptr;
  }
};

}  // namespace flixel::util
