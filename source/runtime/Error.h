// Errors are values: the engine can catch what a script throws, and the other way round.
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
