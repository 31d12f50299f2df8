/*
 * Converts numbers, times, byte counts, class names and label/value pairs to text, changes the
 * case of words, and parses comma-separated numbers. The functions are static and independent of
 * each other, apart from small shared steps such as the zero padding in digits(). Digits and
 * capitals are tested as single ASCII bytes, so other characters pass through or are dropped
 * unchanged in meaning.
 */
#include "flixel/util/FlxStringUtil.h"

#include <cmath>

#include "flixel/math/FlxMath.h"
#include "runtime/Reflect.h"
#include "runtime/Std.h"
#include "runtime/StringTools.h"

namespace flixel::util {

Ref<LabelValuePair> LabelValuePair::weak(const String& label, const Value& value) {
  auto pair = make<LabelValuePair>();
  pair->label = label;
  pair->value = value;
  return pair;
}

static String digits(int number, int count) { return StringTools::lpad(Value(number).toString(), "0"_s, count); }

// Minutes aren't split into hours: 3725 seconds give 62:05. The sign is kept on the minutes only,
// so -65 gives -1:05.
String FlxStringUtil::formatTime(double seconds, bool showMS) {
  int whole = static_cast<int>(seconds);
  String time = Value(whole / 60).toString() + ":" + digits(std::abs(whole % 60), 2);
  // The fraction is cut off, not rounded: 187.259 gives 3:07.25.
  return showMS ? time + "." + digits(std::abs(static_cast<int>((seconds - whole) * 100)), 2) : time;
}

String FlxStringUtil::formatArray(const Array<Value>& array) { return array ? array.join(", ") : ""_s; }

String FlxStringUtil::formatMoney(double amount, bool showDecimal, bool englishStyle) {
  if (!(std::fabs(amount) < 1e16)) return Value(amount).toString();  // NaN, or too large to be counted in cents
  bool negative = amount < 0;
  // Below the limit above, the cents stay under 1e18 and fit into 64 bits. Rounding happens here,
  // before the split: 1.999 becomes 200 cents, so 2.00.
  int64_t cents = std::llround(std::fabs(amount) * 100);
  std::string whole = std::to_string(cents / 100);
  // Works from right to left, so that an inserted separator doesn't shift the places still to
  // come: 1234567 becomes 1234,567 and then 1,234,567.
  for (int at = static_cast<int>(whole.size()) - 3; at > 0; at -= 3) whole.insert(at, englishStyle ? "," : ".");
  if (showDecimal) whole += (englishStyle ? "." : ",") + digits(static_cast<int>(cents % 100), 2).str();
  return (negative ? "-" : "") + whole;
}

String FlxStringUtil::formatBytes(double bytes, int precision) {
  static const char* const units[] = {"Bytes", "kB", "MB", "GB", "TB", "PB"};
  size_t unit = 0;
  // Stops at the last unit, so larger amounts remain in PB. 1536 is divided once and gives 1.5kB.
  for (; bytes >= 1024 && unit + 1 < std::size(units); ++unit) bytes /= 1024;
  return Value(math::FlxMath::roundDecimal(bytes, precision)).toString() + units[unit];
}

String FlxStringUtil::formatTicks(int startTicks, int endTicks) {
  return Value(std::abs(endTicks - startTicks) / 1000.0).toString() + "s";
}

String FlxStringUtil::filterDigits(const String& input) {
  std::string found;
  for (char c : input.view())
    if (c >= '0' && c <= '9') found += c;
  return found;
}

String FlxStringUtil::htmlFormat(const String& text, int size, const String& color, bool bold, bool italic,
                                 bool underlined) {
  String result = "<font size='"_s + Value(size).toString() + "' color='#" + color + "'>" + text + "</font>";
  if (bold) result = "<b>" + result + "</b>";
  if (italic) result = "<i>" + result + "</i>";
  if (underlined) result = "<u>" + result + "</u>";
  return result;
}

String FlxStringUtil::getClassName(const Value& object, bool simple) {
  // The value may be a class itself; otherwise the class of the instance is used.
  Class* type = objectAs<Class>(object.object());
  if (!type) type = Reflect::classOf(object);
  if (!type) return "null";
  String name = type->name();
  // Without a dot, lastIndexOf() gives -1, so the name is taken from index 0, as a whole.
  return simple ? name.substr(name.lastIndexOf("."_s) + 1) : name;
}

bool FlxStringUtil::sameClassName(const Value& a, const Value& b, bool simple) {
  return getClassName(a, simple) == getClassName(b, simple);
}

String FlxStringUtil::getDebugString(const Array<Ref<LabelValuePair>>& labelValuePairs) {
  String result = "("_s;
  for (const Ref<LabelValuePair>& pair : labelValuePairs) {
    // The text starts as a single bracket, so a greater length means that a pair precedes this
    // one.
    if (result.length() > 1) result += " | ";
    Value value = pair->value;
    if (value.isFloat()) value = math::FlxMath::roundDecimal(value.rawFloat(), 3);
    result += pair->label + ": " + value.toString();
  }
  return result + ")";
}

String FlxStringUtil::toTitleCase(const String& text) {
  // Repeated spaces produce empty words, which join() turns back into the same spaces.
  Array<String> words = text.split(" "_s);
  for (int i = 0; i < words.length(); ++i)
    words.set(i, words[i].charAt(0).toUpperCase() + words[i].substr(1).toLowerCase());
  return words.join(" "_s);
}

String FlxStringUtil::toUnderscoreCase(const String& text) {
  std::string result;
  for (char c : text.view()) {
    // Each capital starts a new word, except at the very beginning: FooBar gives foo_bar, but HTML
    // gives h_t_m_l.
    if (c >= 'A' && c <= 'Z' && !result.empty()) result += '_';
    result += c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
  }
  return result;
}

String FlxStringUtil::insert(const String& base, int index, const String& insertion) {
  return base.substring(0, index) + insertion + base.substring(index);
}

Array<int> FlxStringUtil::toIntArray(const String& data) {
  auto numbers = Array<int>::make();
  // Splitting an empty string would yield one empty part, and thus a 0 instead of an empty list.
  // Unreadable parts do become 0, which keeps the positions of the others.
  if (data.isEmpty()) return numbers;
  for (const String& part : data.split(","_s)) numbers.push(Std::parseInt(part).value_or(0));
  return numbers;
}

Array<double> FlxStringUtil::toFloatArray(const String& data) {
  auto numbers = Array<double>::make();
  if (data.isEmpty()) return numbers;
  for (const String& part : data.split(","_s)) numbers.push(Std::parseFloat(part));
  return numbers;
}

}  // namespace flixel::util
