// JSON parser. Comments are allowed wherever white space is, because people write data files by hand. Otherwise the
// parser is strict; errors name the invalid character with its line and column. Objects become Records that keep the
// order of their keys; a number without a decimal point becomes an Int if it fits.
#pragma once

#include "runtime/runtime.h"

class JsonParser : public Object {
 public:
  static Value parse(const String& text);

  String str;
  void construct(const String& text) { str = text; }
  Value doParse() { return parse(str); }
};
