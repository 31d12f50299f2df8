// Functions for iterables, that is, everything that "for" loops accept: arrays, maps, iterators, and script objects
// that have an iterator() method.
#pragma once

#include "runtime/runtime.h"

class Lambda : public Object {
 public:
  static Array<Value> array(const Value& it);
  static Array<Value> map(const Value& it, const Function& function);
  static Array<Value> mapi(const Value& it, const Function& function);  // function(index, item)
  static Array<Value> flatten(const Value& it);
  static Array<Value> flatMap(const Value& it, const Function& function);
  static Array<Value> filter(const Value& it, const Function& function);
  static Array<Value> concat(const Value& a, const Value& b);
  static bool has(const Value& it, const Value& item);
  static bool exists(const Value& it, const Function& function);
  static bool foreach (const Value& it, const Function& function);  // whether the function returns true for all items
  static void iter(const Value& it, const Function& function);
  static Value fold(const Value& it, const Function& function, const Value& first);  // function(item, result so far)
  static Value foldi(const Value& it, const Function& function, const Value& first);
  static int count(const Value& it, const Function& function = nullptr);
  static bool empty(const Value& it);
  static int indexOf(const Value& it, const Value& item);
  static Value find(const Value& it, const Function& function);
  static int findIndex(const Value& it, const Function& function);
};
