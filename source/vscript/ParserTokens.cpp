// The lexer. It reads bytes: text with non-ASCII characters is first converted to one byte for each UTF-16 unit, so
// that all indices stay the same. The original text is needed only for strings and error messages.
#include <cmath>
#include <cstring>
#include <memory>

#include "vscript/Parser.h"
#include "vscript/ScopedValue.h"

namespace vscript {

using enum Token::Kind;

namespace {

// These are bits, so a character can belong to both classes.
enum : uint8_t { kOperator = 1, kIdentifier = 2 };
// Stands for a UTF-16 unit beyond ASCII. This byte never occurs in UTF-8, so it can't be confused
// with real text.
constexpr char kBeyondAscii = '\xFF';

bool isDigit(char c) { return c >= '0' && c <= '9'; }

int digitOf(char c) {
  if (isDigit(c)) return c - '0';
  // Setting this bit turns upper case into lower case: 'A' (0x41) becomes 'a' (0x61), which gives
  // 10. The result 99 is above every base in use, so "digitOf(c) < base" is false for other
  // characters, including the final zero.
  char lower = static_cast<char>(c | 0x20);
  return lower >= 'a' && lower <= 'f' ? lower - 'a' + 10 : 99;
}

Ref<Token> constant(const Ref<Const>& c) { return Token::TConst(c); }
// Tokens for 0 to 255 are created once and then shared, so they must not be modified.
Ref<Token> integer(int value) {
  static auto& small = *new std::array<Ref<Token>, 256>();
  if (value < 0 || value > 255) return constant(Const::CInt(value));
  if (!small[value]) small[value] = constant(Const::CInt(value));
  return small[value];
}

// mantissa * 10^exponent. Both factors are exact for numbers of usual length, so the result is rounded only once.
double scaled(double mantissa, int exponent) {
  // Divides for negative exponents because 10^n is exact in a double up to n = 22, but 10^-n is
  // not. For 1.25, the mantissa 125 is divided by 100.
  return exponent < 0 ? mantissa / std::pow(10.0, -exponent) : mantissa * std::pow(10.0, exponent);
}

}  // namespace

// For text beyond ASCII, units_ gets one byte for each UTF-16 unit. Continuation bytes (0x80 to
// 0xBF) add nothing, a lead byte adds one mark, and the lead byte of a four-byte sequence adds
// two, for a surrogate pair. So "é" takes one place and an emoji takes two, as in the indices of
// input.value.
String Parser::set_input(const String& value) {
  input.value = value;
  units_.clear();
  std::string_view text = value.view();
  if (value && !value.rep()->ascii) {
    units_.reserve(text.size());
    for (char c : text) {
      auto byte = static_cast<unsigned char>(c);
      if (byte < 0x80)
        units_ += c;
      else if (byte >= 0xC0)
        units_.append(byte >= 0xF0 ? 2 : 1, kBeyondAscii);
    }
    text = units_;
  }
  // The lexer finds the end of the text by its zero byte, so even null input needs a string to
  // point to.
  text_ = text.empty() ? "" : text.data();
  size_ = static_cast<int>(text.size());
  return value;
}

void Parser::initParser(const String& origin) {
  this->origin = origin;
  readPos = tokenMin = tokenMax = oldTokenMin = oldTokenMax = 0;
  // A negative value means that no character has been read ahead.
  char_ = -1;
  uid = depth_ = skipped_ = 0;
  tokens_.clear();
  branches_.clear();
  links_.clear();
  above_.clear();
  if (priorities_ || rightAssociative_) {
    // precedence_ points to the object that ownPrecedence_ owns, so it must be set again whenever
    // that object is replaced.
    ownPrecedence_ = std::make_unique<Precedence>(get_opPriority(), get_opRightAssoc());
    precedence_ = ownPrecedence_.get();
  }
  // The table is built here only, so a change to opChars or identChars takes effect at the next
  // call.
  classes_.fill(0);
  for (char c : opChars.view()) classes_[static_cast<unsigned char>(c)] |= kOperator;
  for (char c : identChars.view()) classes_[static_cast<unsigned char>(c)] |= kIdentifier;
}

Array<bool> Parser::charactersOf(uint8_t type) const {
  auto all = Array<bool>::make();
  for (int c = 0; c < 128; ++c) all.push(classes_[c] & type);
  return all;
}
Array<bool> Parser::get_ops() const { return charactersOf(kOperator); }
Array<bool> Parser::get_idents() const { return charactersOf(kIdentifier); }

Array<Record> Parser::get_tokens() const {
  auto all = Array<Record>::make();
  // tokens_ is a stack whose last entry is read next. The result lists the tokens in reading
  // order.
  for (auto pushedBack = tokens_.rbegin(); pushedBack != tokens_.rend(); ++pushedBack)
    all.push(Record{{"t", pushedBack->token}, {"min", pushedBack->min}, {"max", pushedBack->max}});
  return all;
}

// The index of the next character to process. A character in char_ was counted in readPos but not
// used yet: after endToken(5, true), readPos is 6 and at() is 5. Clamping keeps the index inside
// the text whatever readPos is.
int Parser::at() const { return std::clamp(char_ < 0 ? readPos : readPos - 1, 0, size_); }

int Parser::unit(int at) const {
  return text_[at] == kBeyondAscii ? input.value.unitAt(at) : static_cast<unsigned char>(text_[at]);
}

// Ends the token before the character with the index "at". "pending": the character counts as read and goes to char_.
void Parser::endToken(int at, bool pending) {
  // tokenMax is the index of the last character of the token, not the one after it.
  tokenMax = at - 1;
  readPos = at + pending;
  char_ = pending ? unit(at) : -1;
}

// Moves only readPos. The loops of the lexer have their own index and must step over the character
// themselves if invalidChar() returns.
void Parser::fail(int at) {
  readPos = at + 1;
  char_ = -1;
  invalidChar(unit(at));
}

int Parser::readChar() {
  int at = readPos++;
  return at >= 0 && at < size_ ? unit(at) : 0;
}

Ref<Token> Parser::token() {
  // Kept in local variables because reading a condition calls token() again and overwrites
  // oldTokenMin and oldTokenMax. push() needs the position of the token returned before this call,
  // not that of a skipped one.
  int min = tokenMin, max = tokenMax;
  for (;;) {
    Ref<Token> tk;
    if (tokens_.empty()) {
      tk = _token();
    } else {
      PushedBack& pushedBack = tokens_.back();
      tk = std::move(pushedBack.token);
      tokenMin = pushedBack.min;
      tokenMax = pushedBack.max;
      tokens_.pop_back();
    }
    // While the condition of an #if is read, further directives must wait until its result is known.
    if (!readsCondition_) {
      // A directive that was applied is never returned. An unknown one is, unless it lies in
      // skipped code.
      if (tk->kind() == TPrepro && applyDirective(tk->text())) continue;
      if (skipped_) {
        if (tk->kind() != TEof) continue;
        // The error points to where skipping began. TEof is then returned as usual, so that
        // callers can end.
        error(ErrorDef::EInvalidPreprocessor("Unclosed"_s), skipStart_, skipStart_);
      }
    }
    oldTokenMin = min;
    oldTokenMax = max;
    return tk;
  }
}

// The token pushed last is read first. Only one earlier position is kept, so a second push in a
// row doesn't go back any further.
void Parser::push(const Ref<Token>& tk) {
  tokens_.push_back({tk, tokenMin, tokenMax});
  tokenMin = oldTokenMin;
  tokenMax = oldTokenMax;
}

// Reads the next token from the text alone. Pushed back tokens, directives and skipped code are
// the business of token().
Ref<Token> Parser::_token() {
  int at = this->at();
  for (;;) {
    tokenMin = at;
    // After the final zero nothing may be read, so next is zero there too.
    char c = text_[at], next = c ? text_[at + 1] : c;
    auto op = [&](const Ref<Token>& tk, int length) {
      endToken(at + length, false);
      return tk;
    };
    auto symbol = [&](Token::Kind kind) { return op(Token::symbol(kind), 1); };
    // Ends a token that could be the start of a longer one. The next character has been read, too (lookahead).
    auto shorter = [&](const Ref<Token>& tk, int length = 1) {
      endToken(at + length, true);
      return tk;
    };
    switch (c) {
      // Ends before the zero, with the zero as the pending character. at() therefore stays at the
      // end, and each further call returns TEof again.
      case 0: return shorter(Token::symbol(TEof), 0);
      case '\n': ++line; [[fallthrough]];
      case ' ':
      case '\t':
      case '\r':
        // Skips runs of spaces only. Other white space goes through the switch again, so that line
        // breaks are counted.
        do ++at;
        while (text_[at] == ' ');
        continue;
      case '(': return symbol(TPOpen);
      case ')': return symbol(TPClose);
      case ',': return symbol(TComma);
      case ';': return symbol(TSemicolon);
      case ':': return symbol(TDoubleDot);
      case '[': return symbol(TBkOpen);
      case ']': return symbol(TBkClose);
      case '{': return symbol(TBrOpen);
      case '}': return symbol(TBrClose);
      case '=':
        if (next == '=') return op("=="_op, 2);
        if (next == '>') return op("=>"_op, 2);
        return shorter("="_op);
      case '?':
        if (next == '.') return op(Token::symbol(TQuestionDot), 2);
        if (next == '?') return text_[at + 2] == '=' ? op("\?\?="_op, 3) : op("??"_op, 2);
        return shorter(Token::symbol(TQuestion));
      case '.': {
        if (next == '.') {
          // If fail() returns, the text still counts as "...". The wrong character is skipped with
          // it, unless the text ends there.
          if (text_[at + 2] != '.') fail(at + 2);
          return op("..."_op, text_[at + 2] ? 3 : 2);
        }
        // A digit after the point begins a number without an integer part: ".5" has the mantissa 5
        // and one fraction digit.
        if (!isDigit(next)) return shorter(Token::symbol(TDot));
        double mantissa = 0;
        int end = at + 1, fraction = 0;
        for (; isDigit(text_[end]); ++end)
          if (mantissa < 1e17) mantissa = mantissa * 10 + (text_[end] - '0'), ++fraction;
        endToken(end, true);
        return constant(Const::CFloat(scaled(mantissa, -fraction)));
      }
      case '"':
      // endToken() has to come first, because readString() starts at at(), which must be behind
      // the quote.
      case '\'': endToken(at + 1, false); return constant(Const::CString(readString(c)));
      case '#':
      case '@': {
        // The name may begin with ":" only after "@": "@:a" gives TMeta with the name ":a".
        if (!(classes_[static_cast<uint8_t>(next)] & kIdentifier) && !(c == '@' && next == ':')) {
          fail(at + 1);
          // At the end of the text only one character is skipped, so that the index doesn't pass
          // the final zero.
          at += next ? 2 : 1;
          continue;
        }
        int end = at + 2;
        while (classes_[static_cast<uint8_t>(text_[end])] & kIdentifier) ++end;
        String name = String::intern({text_ + at + 1, static_cast<size_t>(end - at - 1)});
        endToken(end, true);
        return c == '@' ? Token::TMeta(name) : Token::TPrepro(name);
      }
      default: break;
    }
    // Has to come before the test for identifiers, since identChars may contain digits.
    if (isDigit(c)) return number(at);
    uint8_t type = classes_[static_cast<uint8_t>(c)];
    if (type & kOperator) {
      // A null result means that a comment was skipped. operation() has moved "at" behind it, so
      // the loop goes on from there.
      if (Ref<Token> tk = operation(at)) return tk;
    } else if (type & kIdentifier) {
      int end = at + 1;
      while (classes_[static_cast<uint8_t>(text_[end])] & kIdentifier) ++end;
      endToken(end, true);
      const Ref<Token>& name = Token::name({text_ + at, static_cast<size_t>(end - at)});
      return name == "is"_id ? "is"_op : name;
    } else {
      fail(at++);
    }
  }
}

// Reads the longest operator that begins at "at". If a comment begins there, skips it and returns null.
Ref<Token> Parser::operation(int& at) {
  auto text = [&](size_t length) { return std::string_view(text_ + at, length); };
  size_t length = 1;
  const Precedence::Operator* found = precedence_->find(text(1));
  // Adds a character as long as the longer text is a known operator, or nothing shorter was one.
  // For "*-", "*" is known and "*-" is not, so the token is "*". Comments are found at the same
  // point, when the text stops being an operator.
  while (classes_[static_cast<uint8_t>(text_[at + length])] & kOperator) {
    const Precedence::Operator* longer = precedence_->find(text(length + 1));
    if (found && !longer) {
      if (text(2) != "//" && text(2) != "/*") break;
      skipComment(at);
      return {};
    }
    found = longer;
    ++length;
  }
  endToken(at + static_cast<int>(length), true);
  // An unknown operator still becomes a token. The parser decides what to do with it.
  return found ? found->token : Token::op(text(length));
}

void Parser::skipComment(int& at) {
  int start = at++;
  if (text_[at] == '/') {
    // Stops before the line break, so that _token() counts it.
    at += static_cast<int>(std::strcspn(text_ + at, "\r\n"));
    return;
  }
  int first = line;
  for (; text_[at]; ++at) {
    if (text_[at] == '*' && text_[at + 1] == '/') {
      at += 2;
      return;
    }
    line += text_[at] == '\n';
  }
  // The error should name the line where the comment begins, not the last line of the text.
  line = first;
  error(ErrorDef::EUnterminatedComment(), start, start);
}

// Expects that the two characters that open the comment were just read, and goes back to them.
// Returns the token after the comment.
Ref<Token> Parser::tokenComment(const String&, int) {
  if (int at = this->at() - 2; at >= 0) {
    skipComment(at);
    endToken(at, false);
  }
  return token();
}

Ref<Token> Parser::number(int at) {
  double mantissa = 0;
  int fraction = 0, point = -1;
  for (;; ++at) {
    char c = text_[at];
    if (isDigit(c)) {
      // Skips further digits of a fraction: a Float can't hold them, and they would make the mantissa inexact.
      if (point >= 0 && mantissa >= 1e17) continue;
      mantissa = mantissa * 10 + (c - '0');
      // Counts the digits after the point: "1.25" gives the mantissa 125 and fraction 2.
      fraction += point >= 0;
    } else if (c == '.') {
      // The "..." of a range: its first point may have been read as a decimal point.
      int range = point == at - 1 ? point : at;
      if (point >= 0 && !std::strncmp(text_ + range, "...", 3)) {
        // For "1...5", the point at index 1 was taken as a decimal point. At index 2, range
        // becomes 1, "..." is pushed to be read next, and point is reset, so the number is the
        // integer 1. In "1.5...3" the decimal point is a different one and stays.
        tokens_.push_back({"..."_op, range, range + 2});
        endToken(range + 3, false);
        // endToken() has set the end of the range operator, but the current token is the number
        // before it.
        tokenMax = range - 1;
        if (range == point) point = -1;
        break;
      }
      if (point >= 0) fail(at);
      point = at;
      fraction = 0;
    } else if (c == 'e' || c == 'E') {
      endToken(at + 1, false);
      return exponent(mantissa, fraction, c);
    } else if (c == 'x' || c == 'b') {
      // A prefix such as "0x" needs a zero before the letter and no decimal point.
      if (mantissa != 0 || point >= 0) fail(at);
      return digits(at + 1, c == 'x' ? 16 : 2);
    } else if (c != '_') {
      endToken(at, true);
      break;
    }
  }
  if (point >= 0) return constant(Const::CFloat(scaled(mantissa, -fraction)));
  // Decimal numbers too large for an Int become a Float: 3000000000 is one.
  if (mantissa > std::numeric_limits<int>::max()) return constant(Const::CFloat(mantissa));
  return integer(static_cast<int>(mantissa));
}

// Reads the exponent of a number such as 1e-5. Spaces are allowed before the exponent and after its sign, so both are
// read as tokens.
Ref<Token> Parser::exponent(double mantissa, int fraction, int letter) {
  ScopedValue nesting(depth_, deeper());  // the exponent may have an exponent, and so on: 1e1e1e1
  int start = tokenMin;
  Ref<Token> tk = _token();
  bool negative = tk == "-"_op;
  if (negative) tk = _token();
  int value = 0;
  Ref<Const> power = tk->kind() == TConst ? tk->get<Ref<Const>>(0) : nullptr;
  if (power && power->kind() == Const::Kind::CInt) {
    // 10^100000 is already far beyond the range of a double. The cap keeps the sum with the
    // fraction digits small.
    value = std::min(power->get<int>(0), 100000);
  } else {
    // The token isn't part of the number, so it is kept for the next call, with its own position.
    tokens_.push_back({tk, tokenMin, tokenMax});
    invalidChar(letter);
  }
  tokenMin = start;
  // For "2.5e3", the mantissa 25 has one fraction digit, so the exponent is 3 - 1 = 2 and the
  // result 2500.
  return constant(Const::CFloat(scaled(mantissa, (negative ? -value : value) - fraction)));
}

Ref<Token> Parser::digits(int at, int base) {
  // Unsigned, so larger values wrap around in a defined way: 0xFFFFFFFF becomes -1.
  uint32_t value = 0;
  for (; text_[at] == '_' || digitOf(text_[at]) < base; ++at)
    if (text_[at] != '_') value = value * base + digitOf(text_[at]);
  endToken(at, true);
  return integer(static_cast<int>(value));
}

String Parser::readString(int until) {
  int first = line, from = this->at(), at = from, quote = from - 1;
  std::u16string changed;  // the string with its escapes replaced; empty if it has no escapes
  auto piece = [&] {
    auto length = static_cast<size_t>(at - from);
    // Marks in units_ don't tell the real characters, so the piece is cut from the original text,
    // where the indices are the same.
    return units_.empty() ? String(std::string_view(text_ + from, length)) : input.value.substring(from, at);
  };
  auto unterminated = [&] {
    line = first;
    error(ErrorDef::EUnterminatedString(), quote, quote);
  };
  bool escapes = false;
  for (; text_[at] && text_[at] != until; ++at) {
    line += text_[at] == '\n';
    if (text_[at] != '\\') continue;
    escapes = true;
    // Copies the text before the escape. In "a\nb", this adds "a", the escape adds the line break,
    // and "b" follows as the last piece.
    changed += piece().utf16();
    switch (char c = text_[++at]) {
      case 'n': changed += u'\n'; break;
      case 'r': changed += u'\r'; break;
      case 't': changed += u'\t'; break;
      case '"':
      case '\'':
      case '\\': changed += static_cast<char16_t>(c); break;
      case '/':
        if (!allowJSON)
          fail(at);
        else
          changed += u'/';
        break;
      case 'u': {
        if (!allowJSON) fail(at);
        int code = 0;
        for (int i = 0; i < 4 && text_[at]; ++i) {
          int digit = digitOf(text_[++at]);
          if (!text_[at]) unterminated();
          if (digit > 15)
            fail(at);
          else
            code = code * 16 + digit;
        }
        // Each escape adds one UTF-16 unit, so two in a row can form a surrogate pair.
        if (allowJSON) changed += static_cast<char16_t>(code);
        break;
      }
      case 0: break;
      default: fail(at);
    }
    from = at + 1;
    // The text ended inside an escape. The index must not move past the final zero, and the last
    // piece is empty.
    if (!text_[at]) {
      from = at;
      break;
    }
  }
  if (!text_[at]) unterminated();
  String text = piece();
  if (escapes) {
    changed += text.utf16();
    text = String::fromUtf16(changed.data(), changed.size());
  }
  // Steps over the closing quote, if there is one.
  endToken(at + (text_[at] != 0), false);
  return text;
}

// Looks at the next token without using it up. The reference points into tokens_, so it is valid
// only until tokens_ changes. Copy it before calling token() or push().
const Ref<Token>& Parser::upcoming() {
  // A directive that had to wait for the result of a condition is processed by token(), not returned.
  if (tokens_.empty() || tokens_.back().token->kind() == TPrepro) push(token());
  return tokens_.back().token;
}

// A wrong token is used up as well as reported.
void Parser::ensure(const Ref<Token>& tk) {
  Ref<Token> found = token();
  if (found != tk) unexpected(found);
}

void Parser::ensure(Token::Kind symbol) { ensure(Token::symbol(symbol)); }

void Parser::ensureToken(const Ref<Token>& tk) {
  if (!maybe(tk)) unexpected(token());
}

bool Parser::maybe(const Ref<Token>& tk) {
  const Ref<Token>& next = upcoming();
  // equals() is needed for tokens that have the same content but are different objects.
  if (next != tk && !next->equals(*tk)) return false;
  token();
  return true;
}

bool Parser::maybe(Token::Kind symbol) {
  // Compares the kind alone, which is enough for symbols. With TId or TOp, any name or operator
  // would match.
  if (upcoming()->kind() != symbol) return false;
  token();
  return true;
}

String Parser::getIdent() {
  Ref<Token> tk = token();
  if (tk->kind() == TId) return tk->text();
  unexpected(tk);
  // Callers can recognize the failure by the null string. The wrong token has been read.
  return {};
}

String Parser::constString(const Ref<Const>& c) { return (*c)[0].toString(); }

String Parser::tokenString(const Ref<Token>& t) {
  // Indexed by the kind of the token, so the order must match Token::Kind. The cases below handle
  // the kinds that have a text of their own.
  static constexpr const char* kSymbols[] = {"<eof>", "",   "",  "",  "(", ")", "{", "}",
                                             ".",     "?.", ",", ";", "[", "]", "?", ":"};
  switch (t->kind()) {
    case TConst: return constString(t->get<Ref<Const>>(0));
    case TId:
    case TOp: return t->text();
    case TMeta: return "@"_s + t->text();
    case TPrepro: return "#"_s + t->text();
    default: return kSymbols[t->index()];
  }
}

}  // namespace vscript
