// What scripts do to lists again and again.
#pragma once

#include "runtime/runtime.h"

namespace flixel::util {

class FlxArrayUtil : public Object {
 public:
  // Where the order doesn't matter: the last item takes the place of the one that goes.
  static Array<Value> fastSplice(const Array<Value>& array, const Value& element);
  static Value swapAndPop(const Array<Value>& array, int index);
  static void swap(const Array<Value>& array, const Value& item1, const Value& item2);  // nothing unless both are there
  static void clearArray(const Array<Value>& array, bool recursive = false);
  static void setLength(const Array<Value>& array, int newLength);  // only shorter
  static Array<Value> flatten2DArray(const Array<Array<Value>>& array);
  static bool equals(const Array<Value>& array1, const Array<Value>& array2);
  static Value last(const Array<Value>& array);  // null for an empty one
  static bool contains(const Array<Value>& array, const Value& element) { return array && array.contains(element); }
};

}  // namespace flixel::util
