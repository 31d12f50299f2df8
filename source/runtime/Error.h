// Exceptions of the engine and of scripts have the same type, Thrown, which holds any Value. So the engine can catch
// exceptions of scripts, and scripts can catch exceptions of the engine.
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
// Value of the exception that is being handled: the thrown Value, or the text of a C++ exception.
Value currentErrorValue();
