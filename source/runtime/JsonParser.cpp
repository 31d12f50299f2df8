#include "runtime/JsonParser.h"

#include <charconv>
#include <cstdlib>
#include <cstring>

#include "runtime/NameCache.h"
#include "runtime/TextPlace.h"

namespace {

// Reads the UTF-8 bytes of a text. The null byte at the end of every String stops most loops, so few places must check
// for the end. Line and column are computed only for errors.
class Reader {
 public:
  explicit Reader(const String& text) : begin_(text.c_str()), at_(begin_), end_(begin_ + text.view().size()) {}

  Value all() {
    Value result = value();
    if (skip()) invalidChar();
    return result;
  }

 private:
  static constexpr int kMaxDepth = 1000;

  // Skips white space and comments. Returns the next character without consuming it; 0 at the end.
  char skip() {
    for (;; ++at_) {
      switch (*at_) {
        case ' ':
        case '\t':
        case '\n':
        case '\r': break;
        case '/':
          if (at_[1] != '/' && at_[1] != '*') return '/';
          skipComment();
          if (at_ == end_) return 0;
          break;
        default: return *at_;
      }
    }
  }

  // Moves to the last character of a comment, or to the end of the text. The loop in skip() then continues after it.
  void skipComment() {
    std::string_view rest(at_ + 2, end_ - at_ - 2);
    bool line = at_[1] == '/';
    size_t length = rest.find(line ? "\n" : "*/");
    at_ = length == std::string_view::npos ? end_ : rest.data() + length + !line;
  }

  Value value() {
    switch (skip()) {
      case '{': return object();
      case '[': return array();
      case '"': ++at_; return string();
      case 't': return literal("true", true);
      case 'f': return literal("false", false);
      case 'n': return literal("null", nullptr);
      case '-':
      case '0' ... '9': return number();
      default: invalidChar();
    }
  }

  Value literal(std::string_view word, const Value& value) {
    if (std::strncmp(at_, word.data(), word.size()) != 0) invalidChar();
    at_ += word.size();
    return value;
  }

  void open() {
    if (++depth_ > kMaxDepth) invalidChar();
    if (++opened_ % 1024 == 0) World::yield();  // lets the game run while a thread reads a large file
    ++at_;
  }

  Value object() {
    open();
    auto record = make<RecordObject>();
    Table& table = record->table();
    char c = skip();
    while (c != '}') {
      if (c != '"') invalidChar();
      ++at_;
      String name = key();
      if (skip() != ':') invalidChar();
      ++at_;
      table.set(Value(name), value());
      c = skip();
      if (c == ',') {
        ++at_;
        c = skip();
        if (c == '}') invalidChar();
      } else if (c != '}') {
        invalidChar();
      }
    }
    ++at_;
    --depth_;
    return Value(record);
  }

  Value array() {
    open();
    auto items = make<ArrayObject>();
    char c = skip();
    while (c != ']') {
      items->push(value());
      c = skip();
      if (c == ',') {
        ++at_;
        c = skip();
        if (c == ']') invalidChar();
      } else if (c != ']') {
        invalidChar();
      }
    }
    ++at_;
    --depth_;
    return Value(items);
  }

  String key() {
    const char* from = at_;
    while (static_cast<unsigned char>(*at_) >= ' ' && *at_ != '"' && *at_ != '\\') ++at_;
    std::string_view text(from, at_ - from);
    if (*at_ != '"') {
      at_ = from;
      return string();
    }
    ++at_;
    return names_(text);
  }

  String string() {
    const char* from = at_;
    while (*at_ != '"' && *at_ != '\\' && *at_) ++at_;
    if (*at_ == '"') return std::string_view(from, at_++ - from);
    std::string out;
    int pending = 0;  // first half of a surrogate pair, until its second half is read; else 0
    auto flush = [&] {
      if (pending) out += "\xEF\xBF\xBD";
      pending = 0;
    };
    for (at_ = from;;) {
      const char* run = at_;
      while (*at_ != '"' && *at_ != '\\' && *at_) ++at_;
      if (at_ != run) flush();
      out.append(run, at_);
      if (!*at_) throwValue("Unclosed string"_s);
      if (*at_++ == '"') {
        flush();
        return String(out);
      }
      if (*at_ == 'u') {
        ++at_;
        escapedUnit(out, pending);
        continue;
      }
      flush();
      static constexpr std::string_view kNames = "\"\\/bfnrt", kMeant = "\"\\/\b\f\n\r\t";
      size_t which = *at_ ? kNames.find(*at_) : std::string_view::npos;
      if (which == std::string_view::npos)
        throwValue("Invalid escape sequence \\"_s + character() + " at position "_s +
                   Value(units(begin_, at_)).toString());
      out += kMeant[which];
      ++at_;
    }
  }

  // Reads the four digits after \u and appends the character. Keeps the first half of a surrogate pair in "pending"
  // until the second half is read.
  void escapedUnit(std::string& out, int& pending) {
    unsigned digits = 0;
    std::from_chars(at_, std::min(at_ + 4, end_), digits, 16);
    int unit = static_cast<int>(digits);
    for (int i = 0; i < 4 && at_ < end_; ++i) do
        ++at_;
      while ((*at_ & 0xC0) == 0x80);
    if (pending && unit >= 0xDC00 && unit < 0xE000) {
      unit = ((pending - 0xD800) << 10) + (unit - 0xDC00) + 0x10000;
      pending = 0;
    }
    if (pending) out += "\xEF\xBF\xBD";
    pending = unit >= 0xD800 && unit < 0xDC00 ? unit : 0;
    if (!pending) out += String::fromCharCode(unit).view();
  }

  Value number() {
    // Fast path: most numbers are short integers.
    const char* from = at_;
    bool negative = *at_ == '-';
    at_ += negative;
    int quick = 0;
    const char* digits = at_;
    while (*at_ >= '0' && *at_ <= '9' && at_ - digits < 9) quick = quick * 10 + (*at_++ - '0');
    if (at_ != digits && (*digits != '0' || at_ - digits == 1) && !isNumberPart(*at_)) return negative ? -quick : quick;
    at_ = from;
    return anyNumber();
  }

  static bool isNumberPart(char c) {
    return (c >= '0' && c <= '9') || c == '.' || c == 'e' || c == 'E' || c == '+' || c == '-';
  }

  // Reads any number. Accepts some invalid ones (a sign after the exponent's digits) and rejects some valid ones (0e5):
  // existing files were written for exactly these rules.
  Value anyNumber() {
    const char* from = at_;
    bool minus = *at_ == '-', zero = *at_ == '0', digit = !minus;
    bool point = false, exponent = false, sign = false;
    for (++at_; isNumberPart(*at_); ++at_) {
      bool bad;
      if (*at_ >= '0' && *at_ <= '9') {
        bad = zero && !point;
        zero = *at_ == '0' ? zero || minus : false;
        minus = false;
        digit = true;
      } else {
        digit = false;
        if (*at_ == '.') {
          bad = minus || point || exponent;
          point = true;
        } else if (*at_ == '+' || *at_ == '-') {
          bad = !exponent || sign;
          sign = true;
        } else {
          bad = minus || zero || exponent;
          exponent = true;
        }
      }
      if (bad) invalidNumber(from, at_ + 1);
    }
    if (!digit) invalidNumber(from, *at_ ? at_ + 1 : at_);
    double number = 0;
    auto [end, error] = std::from_chars(from, at_, number);
    if (error == std::errc::result_out_of_range) number = std::strtod(std::string(from, end).c_str(), nullptr);
    Value result(number);
    if (!point && number == result.toInt()) return result.toInt();
    return result;
  }

  static int units(const char* from, const char* to) { return String(std::string_view(from, to - from)).length(); }

  String place(const char* where) const {
    return textPlace({begin_, static_cast<size_t>(end_ - begin_)}, where - begin_);
  }

  String character() const { return *at_ ? String(at_).substr(0, (*at_ & 0xF8) == 0xF0 ? 2 : 1) : ""_s; }

  [[noreturn]] void invalidChar() const {
    String shown = character();
    int code = shown.isEmpty() ? 0 : shown.unitAt(0);
    throwValue("Invalid char "_s + Value(code).toString() + " ('"_s + shown + "')"_s + place(at_));
  }

  [[noreturn]] void invalidNumber(const char* from, const char* to) const {
    while ((*to & 0xC0) == 0x80) ++to;
    throwValue("Invalid number"_s + place(from) + ": "_s + String(std::string_view(from, to - from)));
  }

  const char* begin_;
  const char* at_;
  const char* end_;
  int depth_ = 0;
  unsigned opened_ = 0;
  NameCache names_;
};

}  // namespace

Value JsonParser::parse(const String& text) {
  if (text.isNull()) throwNullReference();
  String held = text;
  return Reader(held).all();
}
