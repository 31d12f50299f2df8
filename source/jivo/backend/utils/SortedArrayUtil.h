// Arrays that stay sorted by a number that a function reads from each element.
#pragma once

#include <algorithm>
#include <vector>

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
  // Sorts by what keyOf(element) returns, which is asked once for each; equal ones keep their order.
  template <class KeyOf>
  HIDDEN static void sort(ArrayObject* array, KeyOf keyOf) {
    struct Keyed {
      decltype(keyOf(Value())) key;
      Value element;
    };
    std::vector<Keyed> sorted;
    sorted.reserve(array->length());
    for (int i = 0; i < array->length(); ++i) sorted.push_back({keyOf(array->at(i)), array->at(i)});
    auto before = [](const Keyed& a, const Keyed& b) { return a.key < b.key; };
    if (std::is_sorted(sorted.begin(), sorted.end(), before)) return;
    std::stable_sort(sorted.begin(), sorted.end(), before);
    for (int i = 0; i < array->length(); ++i) array->data()[i] = std::move(sorted[i].element);
  }
};

}  // namespace jivo::backend::utils
