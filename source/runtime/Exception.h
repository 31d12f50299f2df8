// An error as an object, for code that stores it or passes it to a callback instead of throwing.
#pragma once

#include "runtime/runtime.h"

class Exception : public Object {
 public:
  String message;
  void construct(const String& message) { this->message = message; }
  String toString() override { return message; }
};
