// Arrays that stay sorted by a number that a function reads from each element.
#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::utils {

class SortedArrayUtil : public Object {
 public:
  // Where an element with that key is, or belongs.
  static int binarySearch(const Array<Value>& array, double key, const Function& getKey);
  static void addSorted(const Array<Value>& array, const Value& element, const Function& getKey);

  // For C++, without a call through a Function at every step: keyOf(index).
  template <class KeyOf>
  HIDDEN static int search(int length, double key, KeyOf keyOf) {
    if (length == 0 || keyOf(0) > key) return 0;
    if (key > keyOf(length - 1)) return length;
    int start = 0, end = length - 1;
    while (start <= end) {
      int middle = start + (end - start) / 2;
      double found = keyOf(middle);
      if (key > found)
        start = middle + 1;
      else if (key < found)
        end = middle - 1;
      else
        return middle;
    }
    return start;
  }
};

}  // namespace jivo::backend::utils
