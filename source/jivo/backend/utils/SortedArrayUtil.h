// Functions for arrays that are sorted by a key: a number that getKey returns for each element.
#pragma once

#include <algorithm>
#include <vector>

#include "runtime/runtime.h"

namespace jivo::backend::utils {

class SortedArrayUtil : public Object {
 public:
  // Returns the index of an element with this key, or the index at which to insert one.
  static int binarySearch(const Array<Value>& array, double key, const Function& getKey);
  static void addSorted(const Array<Value>& array, const Value& element, const Function& getKey);

  // binarySearch for C++, without a slow Function call per step. keyOf(index) returns a key.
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
  // Stable sort by keyOf(element), which is called only once per element.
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
