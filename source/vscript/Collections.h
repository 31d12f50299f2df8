// Element access, map literals and "for" loops over arrays, maps and iterators.
#pragma once

#include "vscript/Code.h"

namespace vscript {

class Interp;

Value elementOf(const Value& container, const Value& index);
void setElement(const Value& container, const Value& index, const Value& value);

// Creates a map from alternating keys and values.
Value makeMap(ArrayObject& pairs, MapKeys wanted);

// Iterator for "from...to". Most loops don't need it, because they are compiled to RangeStart.
Value makeRange(int from, int to);

// A loop's state is two values. The first is the collection or its iterator. The second one depends on the kind of
// loop: an Int (the next index) for an array, a Bool for a map, null for any other iterator.
void startWalk(Interp* interp, Value* state, bool pairs);
// Stores the next value in item[0] and, for pairs, its key in item[1]. Returns false at the end.
bool walk(Interp* interp, Value* state, Value* item, bool pairs);

}  // namespace vscript
