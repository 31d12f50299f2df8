// Formats times, money, names and debug output as text.
#pragma once

#include "runtime/runtime.h"

namespace flixel::util {

// A label with its value, as input for getDebugString(). Pairs aren't pooled: weak() makes a new
// one on each call, and put() and destroy() do nothing.
class LabelValuePair : public Object {
 public:
  String label;
  Value value;
  static Ref<LabelValuePair> weak(const String& label, const Value& value);
  void construct() {}
  void put() {}
  void destroy() {}
};

class FlxStringUtil : public Object {
 public:
  static String formatTime(double seconds, bool showMS = false);  // such as 3:07; with "showMS" 3:07.25
  static String formatArray(const Array<Value>& array);
  // 1234.5 gives 1,234.50, or 1.234,50 without "englishStyle". Without "showDecimal" the cents are
  // dropped after rounding to cents.
  static String formatMoney(double amount, bool showDecimal = true, bool englishStyle = true);
  static String formatBytes(double bytes, int precision = 2);
  // The ticks are milliseconds and their order doesn't matter: 500 and 2000 give 1.5s.
  static String formatTicks(int startTicks, int endTicks);
  static String filterDigits(const String& input);
  static String htmlFormat(const String& text, int size = 12, const String& color = "FFFFFF", bool bold = false,
                           bool italic = false, bool underlined = false);
  static String getClassName(const Value& object, bool simple = false);  // "null" for null
  // By default packages are ignored, so classes of the same name in different packages match. Two
  // values without a class match too, as both yield "null".
  static bool sameClassName(const Value& a, const Value& b, bool simple = true);
  static String getDebugString(const Array<Ref<LabelValuePair>>& labelValuePairs);  // such as (a: 1 | b: 2)
  static bool isNullOrEmpty(const String& text) { return text.isEmpty(); }
  static String toTitleCase(const String& text);
  static String toUnderscoreCase(const String& text);
  static String insert(const String& base, int index, const String& insertion);
  static Array<int> toIntArray(const String& data);  // comma-separated numbers
  static Array<double> toFloatArray(const String& data);
};

}  // namespace flixel::util
