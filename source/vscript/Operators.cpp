#include "vscript/Operators.h"

#include <charconv>

#include "runtime/Std.h"

namespace vscript {

namespace {

// How a value is compared: Ints and Bools as whole numbers, Floats as numbers, strings as strings, the rest as objects.
enum class Kind { Int, Float, Text, Object };
Kind kindOf(const Value& value) {
  switch (value.tag()) {
    case Tag::Int:
    case Tag::Bool: return Kind::Int;
    case Tag::Float: return Kind::Float;
    case Tag::String: return Kind::Text;
    default: return Kind::Object;
  }
}

// Converts both operands to strings if they are compared as strings: two strings, or a string and an object (its
// toString()). Else returns false.
bool asTexts(const Value& a, Kind ka, const Value& b, Kind kb, String& x, String& y) {
  if (ka < Kind::Text || kb < Kind::Text || (ka == Kind::Object && kb == Kind::Object)) return false;
  x = a.toString();
  y = b.toString();
  return true;
}

}  // namespace

double floatOfOther(const Value& value) noexcept {
  if (!value.isString()) return value.toFloat();
  double number = Std::readFloat(String(value.rawString()).view());
  return number != number ? 0 : number;
}

int intOfOther(const Value& value) noexcept {
  if (value.isBool()) return value.rawInt();
  if (!value.isString()) return 0;
  String text(value.rawString());
  std::string_view digits = text.view();
  size_t start = digits.find_first_not_of(" \t\n\v\f\r");
  if (start == std::string_view::npos) return 0;
  digits.remove_prefix(start);
  if (digits[0] == '+' && !digits.starts_with("+-")) digits.remove_prefix(1);
  int64_t number = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
  return error == std::errc() && number >= INT_MIN && number <= INT_MAX ? static_cast<int>(number)
         : end == digits.data()                                         ? 0
                                                                        : INT_MIN;
}

Value add(const Value& a, const Value& b) {
  if (a.isNumber() && b.isNumber()) return number(a.toFloat() + b.toFloat());
  return a.toString() + b.toString();
}

Value increment(const Value& value, int delta) {
  if (value.isString()) return add(value, delta);
  return number(floatOf(value) + delta);
}

bool equals(const Value& a, const Value& b) {
  if (a.isNull() || b.isNull()) return a.isNull() && b.isNull();
  Kind ka = kindOf(a), kb = kindOf(b);
  if (ka == Kind::Int && kb == Kind::Int) return a.rawInt() == b.rawInt();
  if (ka <= Kind::Float && kb <= Kind::Float) return a.toFloat() == b.toFloat();
  if (ka == kb) return Value::equal(a, b);
  String x, y;
  return asTexts(a, ka, b, kb, x, y) && x == y;
}

bool less(const Value& a, const Value& b) {
  if (a.isNull() || b.isNull()) return false;
  Kind ka = kindOf(a), kb = kindOf(b);
  if (ka <= Kind::Float && kb <= Kind::Float) return a.toFloat() < b.toFloat();
  String x, y;
  return asTexts(a, ka, b, kb, x, y) && String::compare(x, y) < 0;
}

bool lessOrEqual(const Value& a, const Value& b) {
  if (a.isNull() || b.isNull()) return a.isNull() && b.isNull();
  Kind ka = kindOf(a), kb = kindOf(b);
  if (ka <= Kind::Float && kb <= Kind::Float) return a.toFloat() <= b.toFloat();
  String x, y;
  if (asTexts(a, ka, b, kb, x, y)) return String::compare(x, y) <= 0;
  return ka == kb && Value::equal(a, b);
}

}  // namespace vscript
