// Errors are values: whatever is thrown, by the engine or by a script, either side can catch.
#pragma once

#include "runtime/Value.h"

struct Thrown {
  Value value;
};

[[noreturn]] void throwValue(Value value);
[[noreturn]] void throwError(const char* message);
[[noreturn]] void throwNullReference();

// Text of the exception that is being handled, for "catch (...)" at the engine's edges.
String currentErrorText();
// The value of the exception that is being handled: what was thrown, or a C++ exception's text.
Value currentErrorValue();
