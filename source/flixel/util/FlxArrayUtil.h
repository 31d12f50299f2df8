// Helper functions for arrays, for scripts.
#pragma once

#include "runtime/runtime.h"

namespace flixel::util {

class FlxArrayUtil : public Object {
 public:
  // Remove an item without keeping the order: the last item moves into the free slot.
  static Array<Value> fastSplice(const Array<Value>& array, const Value& element);
  static Value swapAndPop(const Array<Value>& array, int index);
  static void swap(const Array<Value>& array, const Value& item1, const Value& item2);  // only if both are in the array
  static void clearArray(const Array<Value>& array, bool recursive = false);
  static void setLength(const Array<Value>& array, int newLength);  // can only shorten the array
  static Array<Value> flatten2DArray(const Array<Array<Value>>& array);
  static bool equals(const Array<Value>& array1, const Array<Value>& array2);
  static Value last(const Array<Value>& array);  // null for an empty array
  static bool contains(const Array<Value>& array, const Value& element) { return array && array.contains(element); }
};

}  // namespace flixel::util
