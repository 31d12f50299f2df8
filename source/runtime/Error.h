// Errors are values, so the engine can catch errors that scripts throw, and scripts can catch the engine's errors.
#pragma once

#include "runtime/Value.h"

struct Thrown {
  Value value;
};

[[noreturn]] void throwValue(Value value);
[[noreturn]] void throwError(const char* message);
[[noreturn]] void throwNullReference();

// Text of the exception that is being handled, for use in "catch (...)".
String currentErrorText();
// The value of the exception that is being handled: what was thrown, or a C++ exception's text.
Value currentErrorValue();
