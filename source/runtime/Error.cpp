#include "runtime/Error.h"

#include <exception>

#include "runtime/Object.h"

void throwValue(Value value) { throw Thrown{std::move(value)}; }
void throwError(const char* message) { throw Thrown{Value(message)}; }
void throwNullReference() { throw Thrown{Value("Null Object Reference"_s)}; }

Value currentErrorValue() {
  try {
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
