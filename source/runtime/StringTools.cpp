/*
 * Implements text functions that work directly on UTF-8 bytes. This suits non-ASCII text too: each
 * byte of a multi-byte character is 128 or more, so an ASCII character can't be found inside one.
 * String arguments pass through need(), which throws for null, except in isSpace() and
 * fastCodeAt(), which rely on unitAt(). The replacing, encoding and escaping functions collect
 * their result in a std::string and turn it into a String at the end.
 */
#include "runtime/StringTools.h"

#include <charconv>
#include <cstdio>

namespace {

// The view points into the bytes of "text", so it is valid only while that String keeps them.
std::string_view need(const String& text) {
  if (text.isNull()) throwNullReference();
  return text.view();
}

// Negative codes count as not blank: -1 from unitAt(), and bytes of multi-byte characters where
// char is signed.
bool isBlank(int code) { return code == ' ' || (code >= 9 && code <= 13); }

String trimmed(const String& text, bool left, bool right) {
  std::string_view all = need(text), rest = all;
  while (left && !rest.empty() && isBlank(rest.front())) rest.remove_prefix(1);
  while (right && !rest.empty() && isBlank(rest.back())) rest.remove_suffix(1);
  // If nothing was cut off, the result shares the storage of "text" instead of copying it.
  return rest.size() == all.size() ? text : String(rest);
}

// Adds "fill" only as a whole, so the result can exceed the wanted length: "abc" padded to 6 with
// "xy" lacks 3 units and gets "xyxy". An empty fill returns early, because the loop could never
// reduce "missing".
std::string padding(const String& text, const String& fill, int length) {
  std::string out;
  if (need(fill).empty()) return out;
  // Subtracts in 64 bits, since a very negative length would overflow an int.
  int64_t missing = int64_t{length} - text.length();
  if (missing > ArrayObject::kMaxLength) throwError("Text is too long");
  for (; missing > 0; missing -= fill.length()) out += fill.view();
  return out;
}

constexpr struct {
  char character;
  bool quote;
  std::string_view name;
} kEntities[] = {
    {'&', false, "&amp;"}, {'<', false, "&lt;"}, {'>', false, "&gt;"}, {'"', true, "&quot;"}, {'\'', true, "&#039;"}};

}  // namespace

bool StringTools::startsWith(const String& text, const String& start) { return need(text).starts_with(need(start)); }
bool StringTools::endsWith(const String& text, const String& end) { return need(text).ends_with(need(end)); }
bool StringTools::contains(const String& text, const String& part) {
  return need(text).find(need(part)) != std::string_view::npos;
}

String StringTools::trim(const String& text) { return trimmed(text, true, true); }
String StringTools::ltrim(const String& text) { return trimmed(text, true, false); }
String StringTools::rtrim(const String& text) { return trimmed(text, false, true); }

String StringTools::lpad(const String& text, const String& fill, int length) {
  // padding() checks only "fill" for null, so "text" is checked here.
  need(text);
  return String(padding(text, fill, length)) + text;
}
String StringTools::rpad(const String& text, const String& fill, int length) {
  need(text);
  return text + String(padding(text, fill, length));
}

String StringTools::replace(const String& text, const String& part, const String& by) {
  std::string_view rest = need(text), mark = need(part), with = need(by);
  // An empty mark is found at position 0 every time and removes nothing, so the loop below would
  // never end.
  if (mark.empty()) return text.split(part).join(by);
  size_t at = rest.find(mark);
  if (at == std::string_view::npos) return text;
  std::string out;
  // Searches only what follows the last match, so inserted text isn't replaced again: "aaa" with
  // "aa" replaced by "a" gives "aa".
  for (; at != std::string_view::npos; at = rest.find(mark)) {
    out.append(rest, 0, at).append(with);
    rest.remove_prefix(at + mark.size());
  }
  return String(out.append(rest));
}

// Negative numbers appear in two's complement: -1 gives "FFFFFFFF". hex(10, 4) gives "000A";
// digits beyond the requested number are kept.
String StringTools::hex(int number, int digits) {
  char text[16];
  int size = std::snprintf(text, sizeof text, "%X", static_cast<unsigned>(number));
  return lpad(std::string_view(text, size), "0"_s, digits);
}

// Encodes byte by byte, so a character can become several codes: "é" gives "%C3%A9", and a space
// gives "%20".
String StringTools::urlEncode(const String& text) {
  static constexpr std::string_view kPlain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.~";
  std::string out;
  for (char c : need(text)) {
    if (kPlain.find(c) != std::string_view::npos) {
      out += c;
    } else {
      char code[4];
      std::snprintf(code, sizeof code, "%%%02X", static_cast<unsigned char>(c));
      out += code;
    }
  }
  return String(out);
}

String StringTools::urlDecode(const String& text) {
  std::string_view in = need(text);
  std::string out;
  for (size_t i = 0; i < in.size(); ++i) {
    const char* digits = in.data() + i + 1;
    uint8_t byte = 0;
    // Both digits must exist and be hexadecimal, otherwise the percent sign is kept as text: "%4G"
    // stays as it is, because from_chars stops after the 4.
    if (in[i] == '%' && i + 2 < in.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
      out += static_cast<char>(byte);
      i += 2;
    } else {
      out += in[i] == '+' ? ' ' : in[i];
    }
  }
  return String(out);
}

String StringTools::htmlEscape(const String& text, bool quotes) {
  std::string out;
  for (char c : need(text)) {
    std::string_view written(&c, 1);
    for (const auto& entity : kEntities)
      if (entity.character == c && (quotes || !entity.quote)) written = entity.name;
    out += written;
  }
  return String(out);
}

String StringTools::htmlUnescape(const String& text) {
  std::string_view rest = need(text);
  std::string out;
  while (!rest.empty()) {
    // Moves past the whole entity once it is decoded, so the result isn't decoded twice:
    // "&amp;lt;" gives "&lt;", not "<".
    size_t taken = 0;
    if (rest[0] == '&')
      for (const auto& entity : kEntities)
        if (rest.starts_with(entity.name)) {
          out += entity.character;
          taken = entity.name.size();
        }
    if (!taken) {
      out += rest[0];
      taken = 1;
    }
    rest.remove_prefix(taken);
  }
  return String(out);
}

bool StringTools::isSpace(const String& text, int index) { return isBlank(text.unitAt(index)); }
int StringTools::fastCodeAt(const String& text, int index) { return text.unitAt(index); }
