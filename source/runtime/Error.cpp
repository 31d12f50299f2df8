/*
 * Throws script values as C++ exceptions and, inside a handler, turns whatever was caught back
 * into a Value.
 */
#include "runtime/Error.h"

#include <exception>

#include "runtime/CallStack.h"
#include "runtime/Object.h"

void throwValue(Value value) {
  CallStack::remember();
  throw Thrown{std::move(value)};
}
void throwError(const char* message) { throwValue(message); }
void throwNullReference() { throwValue("Null Object Reference"_s); }

Value currentErrorValue() {
  try {
    // Rethrows the exception being handled to learn its type; with none active, this would call
    // std::terminate.
    throw;
  } catch (const Thrown& thrown) {
    return thrown.value;
  } catch (const std::exception& error) {
    return Value(error.what());
  } catch (...) {
    return Value("Unknown error"_s);
  }
}

String currentErrorText() { return currentErrorValue().toString(); }
