// JSON text for scripts, editors and saved files.
#pragma once

#include "runtime/runtime.h"

class Json : public Object {
 public:
  static Value parse(const String& text);  // see JsonParser
  // Returns JSON text in a single line. If "space" is given, each item gets a line of its own, indented with "space"
  // for each level. The replacer is called with the key and value of each item, and returns the value to write instead.
  static String stringify(const Value& value, const Function& replacer = nullptr, const String& space = nullptr);
};
