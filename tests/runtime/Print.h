// Makes failed tests readable: texts and values as themselves instead of their bytes.
#pragma once

#include <ostream>

#include "runtime/runtime.h"

inline std::ostream& operator<<(std::ostream& out, const String& text) {
  return text.isNull() ? out << "null" : out << '"' << text.view() << '"';
}
inline std::ostream& operator<<(std::ostream& out, const Value& value) {
  return value.isString() ? out << String(value.rawString()) : out << value.toString().view();
}
