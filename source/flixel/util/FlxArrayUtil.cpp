/*
 * Edits and compares script arrays. The editing functions copy the array handle to get around the
 * const parameter, so they change the caller's array and not a copy. Searches use the first match,
 * and indexes out of range or missing items leave the array as it was.
 */
#include "flixel/util/FlxArrayUtil.h"

namespace flixel::util {

Array<Value> FlxArrayUtil::fastSplice(const Array<Value>& array, const Value& element) {
  const int index = array.indexOf(element);
  if (index >= 0) swapAndPop(array, index);
  return array;
}

Value FlxArrayUtil::swapAndPop(const Array<Value>& array, int index) {
  if (index < 0 || index >= array.length()) return {};
  Array<Value> list = array;
  const Value removed = list[index];
  // With [a, b, c, d] and index 1 this gives [a, d, c, d], and the pop leaves [a, d, c]. The last
  // item simply overwrites itself.
  list.set(index, list.last());
  list.pop();
  return removed;
}

void FlxArrayUtil::swap(const Array<Value>& array, const Value& item1, const Value& item2) {
  const int first = array.indexOf(item1), second = array.indexOf(item2);
  if (first < 0 || second < 0) return;
  Array<Value> list = array;
  const Value kept = list[first];
  list.set(first, list[second]);
  list.set(second, kept);
}

void FlxArrayUtil::clearArray(const Array<Value>& array, bool recursive) {
  if (!array) return;
  // Cleared before the recursion, because an array may contain itself.
  const Array<Value> items = array.copy();
  Array<Value>(array).clear();
  for (int i = 0; recursive && i < items.length(); ++i) clearArray(items[i].to<Array<Value>>(), true);
}

void FlxArrayUtil::setLength(const Array<Value>& array, int newLength) {
  if (newLength >= 0 && newLength < array.length()) Array<Value>(array).resize(newLength);
}

// Flattens one level and skips null rows.
Array<Value> FlxArrayUtil::flatten2DArray(const Array<Array<Value>>& array) {
  auto all = Array<Value>::make();
  for (const Array<Value>& row : array)
    for (int i = 0; row && i < row.length(); ++i) all.push(row[i]);
  return all;
}

bool FlxArrayUtil::equals(const Array<Value>& array1, const Array<Value>& array2) {
  // Two nulls are equal, but null and an empty array are not.
  if (!array1 || !array2 || array1.length() != array2.length()) return !array1 && !array2;
  for (int i = 0; i < array1.length(); ++i)
    if (!(array1[i] == array2[i])) return false;
  return true;
}

Value FlxArrayUtil::last(const Array<Value>& array) { return array && !array.isEmpty() ? array.last() : Value(); }

}  // namespace flixel::util
