// Trace output of the engine and of scripts: one line on the console, unless traceOutput is replaced.
// The garbage collector's Tracer is in Heap.h.
#pragma once

#include "runtime/runtime.h"

// Called with (value, position). The position is a record with fileName and lineNumber. If several values are traced,
// all but the first are in the record's array customParams.
extern Function traceOutput;

void trace(const Value& value, const char* file = __builtin_FILE(), int line = __builtin_LINE());
