/*
 * Reads numbers from text, produces random numbers and tests values against script types. The
 * number readers share helpers that shorten a view from the front: first white space, then a sign.
 * takeFloat() also removes the number itself, so that readNumber() can reject what follows it.
 * Both random functions draw from one generator, which is seeded at its first use.
 */
#include "runtime/Std.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <limits>
#include <random>

namespace {

// Without min(), text that is all white space would make substr() throw, as the search returns
// npos.
std::string_view afterSpace(std::string_view text) {
  return text.substr(std::min(text.find_first_not_of(" \t\n\v\f\r"), text.size()));
}

bool takeSign(std::string_view& text) {
  bool negative = !text.empty() && text[0] == '-';
  if (negative || (!text.empty() && text[0] == '+')) text.remove_prefix(1);
  return negative;
}

bool isDigit(std::string_view text, size_t i) { return i < text.size() && text[i] >= '0' && text[i] <= '9'; }

// Removes the number at the start of "text" and returns it; NaN if there is none.
double takeFloat(std::string_view& text) {
  text = afterSpace(text);
  bool negative = takeSign(text);
  // from_chars would also accept "inf", "nan" and a second minus sign, so a digit, or a point and
  // a digit, must come first.
  if (!isDigit(text, 0) && !(!text.empty() && text[0] == '.' && isDigit(text, 1)))
    return std::numeric_limits<double>::quiet_NaN();
  double number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // from_chars doesn't tell whether the number is too large or too small; strtod does.
  if (error == std::errc::result_out_of_range) number = std::strtod(std::string(text.data(), end).c_str(), nullptr);
  text.remove_prefix(static_cast<size_t>(end - text.data()));
  return negative ? -number : number;
}

uint64_t nextRandom() {
  static uint64_t state = [] {
    // The state must not be zero, because shifts and XOR would keep it zero forever; "| 1" rules
    // that out.
    std::random_device device;
    return static_cast<uint64_t>(device()) << 32 | device() | 1;
  }();
  state ^= state >> 12;
  state ^= state << 25;
  state ^= state >> 27;
  return state * 0x2545F4914F6CDD1Du;
}

}  // namespace

String Std::string(const Value& value) { return value.toString(); }

int Std::int_(double number) { return Value(number).toInt(); }

Null<int> Std::parseInt(const String& text) { return readInt(text.view()); }
double Std::parseFloat(const String& text) { return readFloat(text.view()); }

Null<int> Std::readInt(std::string_view text) {
  text = afterSpace(text);
  bool negative = takeSign(text);
  // Needs a digit after the prefix: for "0x" or "0xg", the function goes on below and returns the
  // 0 before the x.
  if (text.size() > 2 && text[0] == '0' && (text[1] | 32) == 'x') {
    // Hexadecimal numbers are bit patterns and don't saturate, because colours use all 32 bits.
    uint64_t bits = 0;
    auto [end, error] = std::from_chars(text.data() + 2, text.data() + text.size(), bits, 16);
    if (error == std::errc::result_out_of_range) bits = ~0u;
    // Keeps the low 32 bits: "0xFFFFFFFF" gives -1, and "-0x10" gives -16.
    if (end != text.data() + 2) return static_cast<int>(static_cast<uint32_t>(negative ? 0 - bits : bits));
  }
  if (!isDigit(text, 0)) return {};
  int64_t number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error == std::errc::result_out_of_range) number = std::numeric_limits<int64_t>::max();
  // Negates in 64 bits, so that "-2147483648" is exact, while "3000000000" becomes 2147483647.
  return static_cast<int>(std::clamp<int64_t>(negative ? -number : number, std::numeric_limits<int>::min(),
                                              std::numeric_limits<int>::max()));
}

double Std::readFloat(std::string_view text) { return takeFloat(text); }

double Std::readNumber(std::string_view text) {
  const double number = takeFloat(text);
  return afterSpace(text).empty() ? number : std::numeric_limits<double>::quiet_NaN();
}

// 53 random bits times 2^-53: the largest result is 1 - 2^-53, so never 1.
double Std::random() { return static_cast<double>(nextRandom() >> 11) * 0x1p-53; }

int Std::random(int below) {
  // Scales the upper 32 bits to the range: if "below" is 6, 0x80000000 gives 3. The result can't
  // reach "below".
  return below <= 1 ? 0 : static_cast<int>((nextRandom() >> 32) * static_cast<uint64_t>(below) >> 32);
}

bool Std::isOfType(const Value& value, const Value& type) {
  if (value.isNull() || !type.isObject()) return false;
  if (auto* kind = dynamic_cast<Enum*>(type.rawObject())) {
    auto* one = dynamic_cast<EnumValue*>(value.object());
    return one && one->type() == kind;
  }
  auto* wanted = dynamic_cast<Class*>(type.rawObject());
  if (!wanted) return false;
  if (wanted == classOf<DynamicType>()) return true;
  if (wanted == classOf<FloatType>()) return value.isNumber();
  if (wanted == classOf<BoolType>()) return value.isBool();
  // toInt() saturates, so 1e10 is no Int; 2.0 is one, 2.5 isn't.
  if (wanted == classOf<IntType>()) return value.isNumber() && value.toFloat() == value.toInt();
  static Class* string = Class::byName("String"_s);
  if (value.isString()) return wanted == string;
  return value.isObject() && value.rawObject()->getClass()->implements(wanted);
}
