/*
 * Connects the search template to script values, whose keys come from a function.
 */
#include "jivo/backend/utils/SortedArrayUtil.h"

namespace jivo::backend::utils {

int SortedArrayUtil::binarySearch(const Array<Value>& array, double key, const Function& getKey) {
  return search(array.length(), key, [&](int index) { return getKey(array[index]).toFloat(); });
}

void SortedArrayUtil::addSorted(const Array<Value>& array, const Value& element, const Function& getKey) {
  if (element.isNull()) return;
  // The array must already be sorted: with keys 1, 3 and 5, key 4 is inserted at index 2.
  array.object()->insert(binarySearch(array, getKey(element).toFloat(), getKey), element);
}

}  // namespace jivo::backend::utils
