#include "runtime/String.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <mutex>
#include <unordered_set>

#include "runtime/Array.h"
#include "runtime/Case.h"
#include "runtime/Error.h"
#include "runtime/Heap.h"
#include "runtime/Utf8.h"

using utf8::appendCode, utf8::decode, utf8::wellFormed, utf8::width;

namespace {

size_t textBytes = 0;

template <class Word>
Word wordAt(const char* data) {
  Word word;
  std::memcpy(&word, data, sizeof(Word));
  return word;
}

uint32_t hashOf(const char* data, size_t size) {
  // Long strings are rarely keys, so hashing their two ends is enough.
  constexpr size_t kEnd = 512;
  if (size > 2 * kEnd) return hashOf(data, kEnd) + 31 * hashOf(data + size - kEnd, kEnd) + static_cast<uint32_t>(size);
  // FNV-1a with words of 8 bytes, which is fast for short strings such as names.
  uint64_t hash = 0xcbf29ce484222325u ^ size;
  for (; size >= 8; data += 8, size -= 8) {
    hash = (hash ^ wordAt<uint64_t>(data)) * 0x9E3779B97F4A7C15u;
    hash ^= hash >> 32;
  }
  // The last 0 to 7 bytes, read in pieces that may overlap: a memcpy of variable size would take longer.
  uint64_t rest = 0;
  if (size >= 4)
    rest = wordAt<uint32_t>(data) | uint64_t(wordAt<uint32_t>(data + size - 4)) >> (64 - 8 * size) << 32;
  else if (size)
    for (size_t at : {size_t(0), size / 2, size - 1}) rest |= uint64_t(wordAt<uint8_t>(data + at)) << 8 * at;
  // Strings such as "name1" and "name2" differ only in the high bits of "rest", which don't affect the low bits of a
  // product. So the function mixes the high half of the product into the low half, multiplies again, and returns the
  // high half.
  hash = (hash ^ rest) * 0x9E3779B97F4A7C15u;
  return static_cast<uint32_t>(((hash ^ hash >> 32) * 0x9E3779B97F4A7C15u) >> 32);
}

bool isAscii(const char* data, size_t size) {
  uint64_t bits = 0;
  for (; size >= 8; data += 8, size -= 8) bits |= wordAt<uint64_t>(data);
  for (; size; ++data, --size) bits |= static_cast<unsigned char>(*data);
  return !(bits & 0x8080808080808080u);
}

StringRep* allocateRep(size_t size) {
  if (size > 0x7FFFFFF0) throwError("Text is too long");
  if (size > 64 << 10) Heap::checkRoom(size);
  auto* rep = static_cast<StringRep*>(std::malloc(offsetof(StringRep, data) + size + 1));
  if (!rep) throwError("Out of memory");
  textBytes += size + offsetof(StringRep, data) + 1;
  rep->bytes = static_cast<uint32_t>(size);
  rep->refs = 0;
  rep->cursorUnit = rep->cursorByte = 0;
  rep->interned = false;
  rep->data[size] = 0;
  return rep;
}

StringRep* finish(StringRep* rep) {
  rep->hash = hashOf(rep->data, rep->bytes);
  rep->ascii = isAscii(rep->data, rep->bytes);
  rep->units = rep->bytes;
  if (!rep->ascii) {
    uint32_t units = 0;
    for (uint32_t i = 0; i < rep->bytes; ++i) {
      auto c = static_cast<unsigned char>(rep->data[i]);
      units += (c & 0xC0) != 0x80;
      units += c >= 0xF0;
    }
    rep->units = units;
  }
  return rep;
}

// Replaces invalid UTF-8 by U+FFFD, because text may come from files and other programs. The other functions rely on
// this: they trust the lead byte of each character.
std::string withValidUtf8(std::string_view text) {
  std::string out;
  out.reserve(text.size() + 16);
  for (size_t i = 0; i < text.size();) {
    size_t n = std::min<size_t>(width(static_cast<unsigned char>(text[i])), text.size() - i);
    if (wellFormed(text.data() + i, n)) {
      out.append(text, i, n);
      i += n;
    } else {
      out += "\xEF\xBF\xBD";
      ++i;
    }
  }
  return out;
}

// Position in a string that isn't all ASCII. A new Cursor starts where the string's last Cursor ended, because the next
// requested index is usually near.
struct Cursor {
  explicit Cursor(const StringRep* rep) : rep(rep), unit(rep->cursorUnit), byte(rep->cursorByte) {}
  ~Cursor() {
    rep->cursorUnit = unit;
    rep->cursorByte = byte;
  }
  bool atPair() const { return static_cast<unsigned char>(rep->data[byte]) >= 0xF0; }
  void forward() {
    unit += atPair() ? 2 : 1;
    byte += width(static_cast<unsigned char>(rep->data[byte]));
  }
  void back() {
    do --byte;
    while ((rep->data[byte] & 0xC0) == 0x80);
    unit -= atPair() ? 2 : 1;
  }
  const StringRep* rep;
  uint32_t unit, byte;
};

// Returns the offset of the byte at which a UTF-16 unit begins. For the second half of a surrogate pair, returns the
// start of the pair and sets "second".
uint32_t byteOf(const StringRep* rep, uint32_t unit, bool* second = nullptr) {
  if (rep->ascii) return unit;
  if (unit == rep->units) return rep->bytes;
  Cursor at(rep);
  if (unit < at.unit / 2) at.unit = at.byte = 0;
  while (at.unit > unit) at.back();
  while (at.unit < unit) {
    if (at.atPair() && at.unit + 1 == unit) {
      if (second) *second = true;
      break;
    }
    at.forward();
  }
  return at.byte;
}

uint32_t unitOf(const StringRep* rep, size_t byte) {
  if (rep->ascii) return static_cast<uint32_t>(byte);
  Cursor at(rep);
  if (byte < at.byte / 2) at.unit = at.byte = 0;
  while (at.byte > byte) at.back();
  while (at.byte < byte) at.forward();
  return at.unit;
}

const StringRep* need(const StringRep* rep) {
  if (!rep) throwNullReference();
  return rep;
}

// Joins two strings of valid UTF-8. "units" is the length of the result in UTF-16 units.
String join(std::string_view x, std::string_view y, uint32_t units) {
  StringRep* rep = allocateRep(x.size() + y.size());
  std::memcpy(rep->data, x.data(), x.size());
  if (!y.empty()) std::memcpy(rep->data + x.size(), y.data(), y.size());
  rep->hash = hashOf(rep->data, rep->bytes);
  rep->units = units;
  rep->ascii = units == rep->bytes;
  return String(rep);
}

// Returns the text between two UTF-16 indices. If an index is in the middle of a surrogate pair, splits the pair.
String cut(const StringRep* rep, uint32_t from, uint32_t to) {
  if (rep->ascii) return join({rep->data + from, to - from}, {}, to - from);
  bool secondFrom = false, secondTo = false;
  uint32_t a = byteOf(rep, from, &secondFrom);
  uint32_t b = byteOf(rep, to, &secondTo);
  if (!secondFrom && !secondTo) return join({rep->data + a, b - a}, {}, to - from);
  std::string out;
  if (secondFrom) {
    appendCode(out, 0xDC00 | ((decode(rep->data + a) - 0x10000) & 0x3FF));
    a += 4;
  }
  if (b > a) out.append(rep->data + a, b - a);
  if (secondTo && to > from) appendCode(out, 0xD800 | (decode(rep->data + b) - 0x10000) >> 10);
  return String(std::string_view(out));
}

}  // namespace

size_t liveTextBytes() { return textBytes; }

String::String(const char* utf8) : rep_(nullptr) {
  if (utf8) *this = String(std::string_view(utf8));
}

String::String(std::string_view utf8) : rep_(nullptr) {
  if (!isAscii(utf8.data(), utf8.size()) && !wellFormed(utf8.data(), utf8.size())) {
    std::string clean = withValidUtf8(utf8);
    *this = String(std::string_view(clean));
    return;
  }
  StringRep* rep = allocateRep(utf8.size());
  if (!utf8.empty()) std::memcpy(rep->data, utf8.data(), utf8.size());
  rep_ = finish(rep);
  rep_->refs = 1;
}

void String::free(StringRep* rep) noexcept {
  textBytes -= rep->bytes + offsetof(StringRep, data) + 1;
  std::free(rep);
}

const String& String::intern(std::string_view utf8) {
  // Interned strings are never freed: they are names from headers and scripts, so their number is limited.
  static auto* pool = new std::unordered_set<String>();
  String text(utf8);
  auto [at, fresh] = pool->insert(text);
  if (fresh) at->rep_->interned = true;
  return *at;
}

String String::fromUtf16(const char16_t* units, size_t count) {
  std::string out;
  for (size_t i = 0; i < count; ++i) {
    uint32_t c = units[i];
    if (c >= 0xD800 && c < 0xDC00 && i + 1 < count && units[i + 1] >= 0xDC00 && units[i + 1] < 0xE000)
      c = 0x10000 + ((c - 0xD800) << 10) + (units[++i] - 0xDC00);
    appendCode(out, c);
  }
  return String(std::string_view(out));
}

std::u16string String::utf16() const {
  std::u16string out;
  std::string_view text = view();
  for (size_t i = 0; i < text.size(); i += width(static_cast<unsigned char>(text[i]))) {
    uint32_t c = decode(text.data() + i);
    if (c >= 0x10000) {
      out += static_cast<char16_t>(0xD800 | (c - 0x10000) >> 10);
      c = 0xDC00 | ((c - 0x10000) & 0x3FF);
    }
    out += static_cast<char16_t>(c);
  }
  return out;
}

int String::unitAt(int index) const {
  const StringRep* rep = need(rep_);
  if (index < 0 || static_cast<uint32_t>(index) >= rep->units) return -1;
  if (rep->ascii) return static_cast<unsigned char>(rep->data[index]);
  bool second = false;
  uint32_t code = decode(rep->data + byteOf(rep, index, &second));
  if (code < 0x10000) return static_cast<int>(code);
  return static_cast<int>(second ? 0xDC00 | ((code - 0x10000) & 0x3FF) : 0xD800 | (code - 0x10000) >> 10);
}

int String::compare(const String& a, const String& b) noexcept {
  if (a.rep_ == b.rep_) return 0;
  if (!a.rep_ || !b.rep_) return a.rep_ ? 1 : -1;
  std::string_view x = a.view(), y = b.view();
  size_t i = 0, n = std::min(x.size(), y.size());
  while (i < n && x[i] == y[i]) ++i;
  if (i == n) return x.size() < y.size() ? -1 : x.size() > y.size();
  // Compares by UTF-16 units. UTF-8 bytes give the same order, with one exception: characters above U+FFFF come before
  // those from U+E000 to U+FFFF, because their surrogates begin at 0xD800.
  auto p = static_cast<unsigned char>(x[i]), q = static_cast<unsigned char>(y[i]);
  if ((p >= 0xF0) != (q >= 0xF0) && p >= 0xEE && q >= 0xEE) return p >= 0xF0 ? -1 : 1;
  return p < q ? -1 : 1;
}

String operator+(const String& a, const String& b) {
  const String &first = a.rep_ ? a : "null"_s, &second = b.rep_ ? b : "null"_s;
  std::string_view x = first.view(), y = second.view();
  if (y.empty()) return first;
  if (x.empty()) return second;
  auto byte = [](std::string_view t, size_t i) { return static_cast<unsigned char>(t[i]); };
  // If two halves of a surrogate pair meet, they become one character.
  if (x.size() >= 3 && y.size() >= 3 && byte(x, x.size() - 3) == 0xED && byte(x, x.size() - 2) >= 0xA0 &&
      byte(x, x.size() - 2) < 0xB0 && byte(y, 0) == 0xED && byte(y, 1) >= 0xB0) {
    std::string joined(x.substr(0, x.size() - 3));
    uint32_t high = decode(x.data() + x.size() - 3), low = decode(y.data());
    appendCode(joined, 0x10000 + ((high - 0xD800) << 10) + (low - 0xDC00));
    joined += y.substr(3);
    return String(std::string_view(joined));
  }
  return join(x, y, first.rep_->units + second.rep_->units);
}

int String::get_length() const { return static_cast<int>(need(rep_)->units); }

String String::charAt(int index) const {
  const StringRep* rep = need(rep_);
  if (index < 0 || static_cast<uint32_t>(index) >= rep->units) return ""_s;
  if (rep->ascii) {
    static const auto* letters = [] {
      auto* all = new String[128];
      for (int i = 0; i < 128; ++i) {
        char c = static_cast<char>(i);
        all[i] = intern(std::string_view(&c, 1));
      }
      return all;
    }();
    return letters[static_cast<unsigned char>(rep->data[index])];
  }
  return cut(rep, index, index + 1);
}

Null<int> String::charCodeAt(int index) const {
  int unit = unitAt(index);
  if (unit < 0) return {};
  return unit;
}

int String::indexOf(const String& text, int from) const {
  const StringRep* rep = need(rep_);
  need(text.rep_);
  from = std::clamp(from, 0, static_cast<int>(rep->units));
  bool second = false;
  uint32_t start = byteOf(rep, from, &second);
  if (second) start += 4;  // a match at the pair's start would be before "from": loops over all matches would never end
  size_t at = view().find(text.view(), start);
  return at == std::string_view::npos ? -1 : static_cast<int>(unitOf(rep, at));
}

int String::lastIndexOf(const String& text, Null<int> from) const {
  const StringRep* rep = need(rep_);
  need(text.rep_);
  if (from && *from < 0) return -1;
  int start = std::min(from.value_or(static_cast<int>(rep->units)), static_cast<int>(rep->units));
  size_t at = view().rfind(text.view(), byteOf(rep, start));
  return at == std::string_view::npos ? -1 : static_cast<int>(unitOf(rep, at));
}

Array<String> String::split(const String& delimiter) const {
  const StringRep* rep = need(rep_);
  need(delimiter.rep_);
  auto parts = Array<String>::make();
  if (delimiter.isEmpty()) {
    for (uint32_t i = 0; i < rep->units; ++i) parts.push(charAt(static_cast<int>(i)));
    return parts;
  }
  std::string_view text = view(), mark = delimiter.view();
  size_t from = 0;
  for (size_t at; (at = text.find(mark, from)) != std::string_view::npos; from = at + mark.size())
    parts.push(String(text.substr(from, at - from)));
  parts.push(String(text.substr(from)));
  return parts;
}

String String::substr(int position, Null<int> length) const {
  const StringRep* rep = need(rep_);
  int64_t size = rep->units, from = position < 0 ? std::max<int64_t>(size + position, 0) : position;
  int64_t to = size;
  if (length) to = *length < 0 ? size + *length : std::min(size, from + *length);
  return from >= to ? ""_s : cut(rep, static_cast<uint32_t>(from), static_cast<uint32_t>(to));
}

String String::substring(int start, Null<int> end) const {
  const StringRep* rep = need(rep_);
  int size = static_cast<int>(rep->units);
  int from = std::clamp(start, 0, size), to = std::clamp(end.value_or(size), 0, size);
  if (from > to) std::swap(from, to);
  return from == to ? ""_s : cut(rep, from, to);
}

String String::toLowerCase() const { return lowerCase({need(rep_)->data, rep_->bytes}); }
String String::toUpperCase() const { return upperCase({need(rep_)->data, rep_->bytes}); }

String String::fromCharCode(int code) {
  std::string out;
  if (code < 0 || code > 0x10FFFF) code = 0xFFFD;
  appendCode(out, static_cast<uint32_t>(code));
  return String(std::string_view(out));
}
