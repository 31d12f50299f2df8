// Element access, map literals and "for" loops: for arrays, maps and iterators.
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

// A loop's state is two values: the collection or its iterator, and the kind of loop: an Int is the next index of an
// array, a Bool means a map, null any other iterator.
void startWalk(Interp* interp, Value* state, bool pairs);
// Stores the next value in item[0] and, for pairs, its key in item[1]. False at the end.
bool walk(Interp* interp, Value* state, Value* item, bool pairs);

}  // namespace vscript
