/*
 * Gives scripts the Vector constructor and conversions on top of Array.
 */
#pragma once

#include "runtime/runtime.h"

namespace openfl {

// Vector<T> for scripts: an ordinary array.
struct Vector : Abstract {
  static Array<Value> construct(int length = 0) {
    auto made = Array<Value>::make();
    made.resize(length);
    return made;
  }
  // Returns its argument, unlike ofArray(), which copies it and passes null through.
  static Array<Value> convert(const Array<Value>& vector) { return vector; }
  static Array<Value> ofArray(const Array<Value>& array) { return array ? array.copy() : array; }
};

}  // namespace openfl
