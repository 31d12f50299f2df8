/*
 * Static helpers that read text assets, replace missing values, format and parse numbers, mix
 * colours and edit arrays. They keep no state of their own; the frame-rate helpers read the
 * current frame time from FlxG. Asset readers go through assetText(), which turns a missing asset
 * into an exception, so the parsers behind it never get null. formatNumberRange() and
 * parseNumberRange() are counterparts as long as the separator is a comma.
 */
#include "jivo/backend/utils/CoolUtil.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/input/keyboard/FlxKey.h"
#include "flixel/tweens/FlxEase.h"
#include "flixel/util/FlxColor.h"
#include "jivo/backend/assets/AssetPathParts.h"
#include "jivo/backend/system/Logs.h"
#include "lime/utils/Assets.h"
#include "openfl/Lib.h"
#include "runtime/CallStack.h"
#include "runtime/EReg.h"
#include "runtime/JsonParser.h"
#include "runtime/Reflect.h"
#include "runtime/Std.h"
#include "runtime/StringTools.h"

namespace jivo::backend::utils {

using system::Level;
using system::Logs;

namespace {

int truncated(double number) { return Value(number).toInt(); }
String decimal(int number) { return Value(number).toString(); }

}  // namespace

String CoolUtil::getFilename(const String& path) { return assets::AssetPathParts(path.view()).name; }

String CoolUtil::assetText(const String& path) {
  String text = lime::utils::Assets::getText(path);
  if (text.isNull()) throwValue("There is no "_s + path);
  return text;
}

Array<String> CoolUtil::coolTextFile(const String& path) {
  auto lines = Array<String>::make();
  for (const String& untrimmed : assetText(path).split("\n"_s)) {
    // Trimming comes first, so that indented comments and lines of blanks are recognised too. The
    // check for an empty line must precede the access to its first character.
    String line = StringTools::trim(untrimmed);
    if (!line.isEmpty() && line.view()[0] != '#') lines.push(line);
  }
  return lines;
}

Value CoolUtil::parseJson(const String& assetPath) { return parseJsonString(assetText(assetPath)); }
Value CoolUtil::parseJsonString(const String& text) { return JsonParser::parse(text); }

String CoolUtil::getAtt(const Ref<Xml>& node, const String& name) { return node->get(name); }

Class* CoolUtil::getMacroAbstractClass(const String& className) { return Class::byName(className + "_HSC"_s); }

String CoolUtil::getLastExceptionStack() { return CallStack::toString(CallStack::exceptionStack()); }

void CoolUtil::openURL(const String& url) {
  bool complete = url.view().starts_with("http://") || url.view().starts_with("https://");
  openfl::Lib::getURL(complete ? url : "http://"_s + url, "_blank"_s);
}

String CoolUtil::removeIP(const String& message) {
  return make<EReg>("\\d+\\.\\d+\\.\\d+\\.\\d+")->replace(message, "[Your IP]"_s);
}

// The type is checked first, because rawFloat() is meant for values that hold a float.
bool CoolUtil::isNaN(const Value& value) { return value.isFloat() && std::isnan(value.rawFloat()); }
bool CoolUtil::isNotNull(const Value& value) { return !value.isNull() && !isNaN(value); }
Value CoolUtil::getDefault(const Value& value, const Value& fallback) { return isNotNull(value) ? value : fallback; }

Value CoolUtil::setFieldDefault(const Value& object, const String& name, const Value& fallback) {
  Value value = Reflect::field(object, name);
  // Only null counts as missing here. A field that holds NaN is kept, unlike in getDefault().
  if (!value.isNull()) return value;
  value = fallback;  // a copy, because "fallback" may refer to a field of "object", and setField() may move the fields
  Reflect::setField(object, name, value);
  return value;
}

String CoolUtil::getSizeString(double size) {
  static constexpr const char* kUnits[] = {"B", "KB", "MB", "GB", "TB"};
  int unit = 0;
  // Exactly 1024 isn't divided, and TB is the last unit however large the number is. 1088 bytes
  // become 1.0625, shown as "1.06KB": the decimals are cut off, not rounded, and padded to two
  // digits.
  for (; size > 1024 && unit < 4; ++unit) size /= 1024;
  return decimal(truncated(size)) + "."_s + addZeros(decimal(truncated(std::fmod(size, 1) * 100)), 2) + kUnits[unit];
}

String CoolUtil::timeToStr(double milliseconds) {
  // Minutes aren't split into hours: 3600000 gives "60:00.000". For 65432, the parts are 1 minute,
  // 65 % 60 = 5 seconds and 432 milliseconds.
  return addZeros(decimal(truncated(milliseconds / 60000)), 2) + ":"_s +
         addZeros(decimal(truncated(milliseconds / 1000) % 60), 2) + "."_s +
         addZeros(decimal(truncated(std::fmod(milliseconds, 1000))), 3);
}

String CoolUtil::addZeros(const String& text, int length) { return StringTools::lpad(text, "0"_s, length); }
String CoolUtil::addEndZeros(const String& text, int length) { return StringTools::rpad(text, "0"_s, length); }

String CoolUtil::formatNumberRange(const Array<int>& numbers, const String& separator) {
  auto runs = Array<String>::make();
  for (int i = 0; i < numbers.length(); ++i) {
    // 64 bits, so that differences and steps at the limits of int can't overflow.
    const int64_t start = numbers[i];
    int64_t end = start, step = 0;
    // A run goes up or down by 1, and its first two numbers decide the direction. Step 0 means
    // that the number stands alone; equal neighbours are therefore written separately.
    if (i + 1 < numbers.length() && std::abs(numbers[i + 1] - end) == 1) step = numbers[i + 1] - end;
    // Advances the outer index too, so that the numbers of this run aren't visited again.
    for (; step && i + 1 < numbers.length() && numbers[i + 1] == end + step; ++i) end += step;
    String run = Value(start).toString();
    // Two neighbours are written as a pair, longer runs as a range: 4, 5 gives "4,5", and 3, 2, 1
    // gives "3..1". The comma in a pair doesn't depend on the separator.
    if (end != start) run += (start + step == end ? ","_s : ".."_s) + Value(end).toString();
    runs.push(run);
  }
  return runs.join(separator);
}

Array<int> CoolUtil::parseNumberRange(const String& text) {
  // Limits the result, because a typing error in a file must not use up the memory. No animation has more frames.
  constexpr int64_t kMost = 65536;
  auto numbers = Array<int>::make();
  for (const String& part : text.split(","_s)) {
    size_t dots = part.view().find("..");
    // Without dots, the whole part is read and the range has one number.
    Null<int> from = Std::readInt(part.view().substr(0, dots)), to = from;
    if (dots != std::string_view::npos) to = Std::readInt(part.view().substr(dots + 2));
    // A part that can't be read is skipped; the others still count.
    if (!from || !to) continue;
    // Ranges can go down: "3..1" has step -1 and count (1 - 3) * -1 + 1 = 3. The 64-bit type keeps
    // the count of a huge range from overflowing before it is checked.
    int64_t number = *from, step = *to < *from ? -1 : 1, count = (*to - number) * step + 1;
    // Checked before anything of this part is added. The numbers of earlier parts are still
    // returned.
    if (numbers.length() + count > kMost) {
      Logs::trace("Too many numbers in the range \""_s + text + "\""_s, Level::WARNING);
      break;
    }
    for (; count > 0; --count, number += step) numbers.push(static_cast<int>(number));
  }
  return numbers;
}

String CoolUtil::keyToString(Null<int> key) {
  // Null is treated like 0 and shown as "---".
  int code = key.value_or(0);
  if (code >= 48 && code <= 57) return decimal(code - 48);
  // The "#" tells the keys of the number pad from the digits above the letters.
  if (code >= 96 && code <= 105) return "#"_s + decimal(code - 96);
  switch (code) {
    case -1:
    case 0: return "---"_s;
    case 8: return "[←]"_s;
    case 27: return "ESC"_s;
    case 37: return "←"_s;
    case 38: return "↑"_s;
    case 39: return "→"_s;
    case 40: return "↓"_s;
    case 107: return "#+"_s;
    case 109: return "#-"_s;
    case 110: return "#."_s;
    case 190: return "."_s;
  }
  return flixel::input::keyboard::FlxKey::toString(code);
}

double CoolUtil::quantize(double value, double stepsPerUnit) {
  // Rounds to the nearest step, halves upwards: 1.3 with 4 steps per unit gives floor(5.7) / 4 =
  // 1.25. stepsPerUnit must not be 0.
  return std::floor(value * stepsPerUnit + 0.5) / stepsPerUnit;
}
int CoolUtil::floorInt(double value) { return truncated(std::floor(value)); }

// A ratio of 0.1 stays 0.1 in a frame of 1/60 second and becomes 0.2 in one of 1/30. The upper
// limit keeps a long frame from overshooting the target.
double CoolUtil::getFPSRatio(double ratio) { return std::clamp(ratio * 60 * flixel::FlxG::elapsed, 0.0, 1.0); }
double CoolUtil::fpsLerp(double from, double to, double ratio) { return from + getFPSRatio(ratio) * (to - from); }

int CoolUtil::lerpColor(int color1, int color2, double ratio, bool frameRateSensitive) {
  if (!frameRateSensitive) ratio = getFPSRatio(ratio);
  auto channel = [&](int shift) {
    // The mask also removes the sign bits that the shift brings in when a colour with high alpha
    // is a negative int.
    int from = color1 >> shift & 255, to = color2 >> shift & 255;
    return truncated(ratio * (to - from) + from);
  };
  return flixel::util::FlxColor::fromRGB(channel(16), channel(8), channel(0), channel(24));
}

Null<int> CoolUtil::getColorFromDynamic(const Value& color) {
  if (color.isInt()) return color.rawInt();
  // Opaque colours exceed the range of int when written as positive numbers, hence the unsigned
  // type: 4294967295 becomes -1, which has the same bits.
  if (color.isFloat()) return color.to<uint32_t>();
  if (color.isString()) return flixel::util::FlxColor::fromString(color.toString());
  Array<Value> parts = color.to<Array<Value>>();
  if (!parts) return {};
  // Defaults for parts that are missing or aren't numbers: colours 0, alpha opaque. So [255, 128]
  // is an opaque orange. Parts after the fourth are ignored.
  int channels[] = {0, 0, 0, 255};
  for (int i = 0; i < std::min(parts.length(), 4); ++i)
    if (parts[i].isNumber()) channels[i] = parts[i].toInt();
  return flixel::util::FlxColor::fromRGB(channels[0], channels[1], channels[2], channels[3]);
}

Function CoolUtil::flxeaseFromString(const String& ease, const String& suffix) {
  Value curves = classOf<flixel::tweens::FlxEase>();
  // Curves are looked up by field name: "quad" with "Out" gives "quadOut". "linear" has no
  // variants, so its suffix is dropped.
  return Reflect::field(curves, ease == "linear"_s ? ease : ease + suffix).to<Function>();
}

Array<int> CoolUtil::numberArray(int end, int start) {
  auto numbers = Array<int>::make();
  // "end" is excluded: numberArray(5, 2) gives 2, 3, 4. The array is empty if start isn't below
  // end.
  for (; start < end; ++start) numbers.push(start);
  return numbers;
}

int CoolUtil::indexOfFromLast(const Array<Value>& array, const Value& element) {
  return array.object()->lastIndexOf(element);
}
Value CoolUtil::last(const Array<Value>& array) { return array.last(); }

Array<Value> CoolUtil::clear(const Array<Value>& given) {
  // Copies only the handle, because the parameter is const; the caller's own array is emptied and
  // returned.
  Array<Value> array = given;
  array.clear();
  return array;
}

Array<Value> CoolUtil::pushGroup(const Array<Value>& given, const Array<Value>& others) {
  Array<Value> array = given;
  // Reads the length before the loop: if both arrays are the same object, the length grows during the loop.
  for (int i = 0, count = others.length(); i < count; ++i) array.push(others[i]);
  return array;
}

}  // namespace jivo::backend::utils
