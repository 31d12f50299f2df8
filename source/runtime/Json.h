// JSON text for scripts, editors and saved files.
#pragma once

#include "runtime/runtime.h"

class Json : public Object {
 public:
  static Value parse(const String& text);  // as JsonParser does
  // One line, or indented with "space" for each level. The replacer gets key and value of
  // everything that is written, and returns what to write instead.
  static String stringify(const Value& value, const Function& replacer = nullptr, const String& space = nullptr);
};
