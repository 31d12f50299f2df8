// Conversions and type tests for all values that scripts use.
#pragma once

#include "runtime/runtime.h"

class Std : public Object {
 public:
  static String string(const Value& value);
  static int int_(double number);  // truncates towards zero; saturates if the number is too large for an Int
  // Returns the number at the start of a string, after optional white space and a sign; null if there is none. "0x"
  // begins a hexadecimal number. The rest of the string is ignored.
  static Null<int> parseInt(const String& text);
  static double parseFloat(const String& text);  // the Float at the start of a string; NaN if there is none
  static int random(int below);                  // a number from 0 to below - 1
  // Whether a value is of a class, interface or enum. A Float without a fraction counts as an Int, too.
  static bool isOfType(const Value& value, const Value& type);
  static bool is(const Value& value, const Value& type) { return isOfType(value, type); }

  // Like parseInt and parseFloat, but for C++ strings.
  HIDDEN static Null<int> readInt(std::string_view text);
  HIDDEN static double readFloat(std::string_view text);
  HIDDEN static double readNumber(std::string_view text);  // NaN if the string contains anything but a number
  HIDDEN static double random();                           // 0 to just below 1
};

// Classes for the basic types, so that scripts can name them in type tests.
class SCRIPT_NAME("Int") IntType : public Object {};
class SCRIPT_NAME("Float") FloatType : public Object {};
class SCRIPT_NAME("Bool") BoolType : public Object {};
class SCRIPT_NAME("Dynamic") DynamicType : public Object {};
