// What element accesses, map literals and loops do with arrays, maps and whatever else can be walked.
#pragma once

#include "vscript/Code.h"

namespace vscript {

class Interp;

Value elementOf(const Value& container, const Value& index);
void setElement(const Value& container, const Value& index, const Value& value);

// From keys and values in turn.
Value makeMap(ArrayObject& pairs, MapKeys wanted);

// "from...to" where it isn't the head of a loop.
Value makeRange(int from, int to);

// A loop keeps two values: what it walks, and how: an Int is the position in an array, a Bool stands for a
// map, null for any iterator.
void startWalk(Interp* interp, Value* state, bool pairs);
// The next value and, of pairs, the key behind it. False at the end.
bool walk(Interp* interp, Value* state, Value* item, bool pairs);

}  // namespace vscript
