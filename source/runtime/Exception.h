// An error as an object, for where it is kept instead of thrown on.
#pragma once

#include "runtime/runtime.h"

class Exception : public Object {
 public:
  String message;
  void construct(const String& message) { this->message = message; }
  String toString() override { return message; }
};
