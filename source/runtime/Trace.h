// The plain trace of engine and scripts: one line on the console, unless somebody takes it over.
#pragma once

#include "runtime/runtime.h"

// (value, position): the position is a record with fileName and lineNumber, and customParams when the
// caller traced more values than one.
extern Function traceOutput;

void trace(const Value& value, const char* file = __builtin_FILE(), int line = __builtin_LINE());
