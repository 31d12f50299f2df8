/*
 * Turns HTML into UTF-16 text and format spans in a single pass. read() cuts the input into text,
 * comments and tags. readTag() maintains a stack of open elements, each holding its complete
 * format, and addText() writes text in the format on top of that stack. The line break after a
 * paragraph is postponed through needsLine_ until more text follows. A Reader serves one read(),
 * because the result is moved out of it.
 */
#include "openfl/text/HtmlText.h"

#include <algorithm>
#include <cctype>
#include <string_view>

#include "runtime/Std.h"

namespace openfl::text {

namespace {

// Goes through unsigned char because tolower() is undefined for negative values, which bytes above
// 127 may be.
std::string lower(std::string_view text) {
  std::string result(text);
  for (char& letter : result) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  return result;
}

// Decodes HTML entities: replaces &name; and &#number; by their characters. A lone "&" stays as it is.
String decode(std::string_view text) {
  static constexpr std::pair<std::string_view, char32_t> names[] = {{"lt", '<'},   {"gt", '>'},    {"amp", '&'},
                                                                    {"quot", '"'}, {"apos", '\''}, {"nbsp", 0xA0}};
  std::string result;
  while (!text.empty()) {
    // The ";" must be among the first 12 bytes from the "&"; otherwise the "&" is ordinary text.
    const size_t end = text[0] == '&' ? text.substr(0, 12).find(';') : text.npos;
    char32_t code = 0;
    if (end != text.npos) {
      const std::string_view name = text.substr(1, end - 1);
      for (const auto& [known, character] : names)
        if (name == known) code = character;
      // "&#x41;" has the name "#x41"; without "#" and with "0" in front it parses as 0x41, the
      // letter A.
      if (name.starts_with("#x") || name.starts_with("#X"))
        code = Std::parseInt("0"_s + String(name.substr(1))).value_or(0);
      else if (name.starts_with("#"))
        code = Std::parseInt(String(name.substr(1))).value_or(0);
    }
    // Code 0 means unknown or unreadable. A negative number wraps to a huge one and fails the
    // upper limit, the end of Unicode.
    if (code > 0 && code < 0x110000) {
      result += String::fromCharCode(static_cast<int>(code)).view();
      text.remove_prefix(end + 1);
    } else {
      result += text[0];
      text.remove_prefix(1);
    }
  }
  return String(result);
}

class Reader {
 public:
  // The bottom element has an empty name, which close() refuses, so open_ is never empty and
  // open_.back() is always valid.
  Reader(const TextFormat& base, bool condense) : condense_(condense) { open_.push_back({"", base.clone()}); }

  HtmlText read(std::string_view html) {
    size_t at = 0;
    while (at < html.size()) {
      if (html[at] != '<') {
        const size_t end = std::min(html.find('<', at), html.size());
        addText(html.substr(at, end - at));
        at = end;
      } else if (html.substr(at, 4) == "<!--") {
        // An unclosed comment runs to the end: the minimum gives size - 3, and adding 3 gives
        // size.
        at = std::min(html.find("-->", at), html.size() - 3) + 3;
      } else {
        const size_t end = html.find('>', at);
        if (end == html.npos) {  // no ">" follows, so this "<" doesn't begin a tag
          addText(html.substr(at));
          break;
        }
        readTag(html.substr(at + 1, end - at - 1));
        at = end + 1;
      }
    }
    // Callers get at least one span, even for empty text.
    if (result_.spans.empty()) result_.spans.push_back({0, open_.back().format});
    return std::move(result_);
  }

 private:
  struct Element {
    std::string name;
    Ref<TextFormat> format;
  };

  // The name ends at a blank or "/", so "<br/>" is read as "br". Unsupported tags are skipped, but
  // the text between them stays.
  void readTag(std::string_view tag) {
    const bool closes = !tag.empty() && tag.front() == '/';
    if (closes) tag.remove_prefix(1);
    const size_t end = std::min(tag.find_first_of(" \t\r\n/"), tag.size());
    const std::string name = lower(tag.substr(0, end));
    if (name == "br") {
      result_.text += u'\n';
      needsLine_ = false;
    } else if (closes) {
      close(name);
    } else if (name == "p" || name == "li" || name == "b" || name == "i" || name == "u" || name == "font" ||
               name == "a" || name == "span") {
      open(name, tag.substr(end));
    }
  }

  void open(const std::string& name, std::string_view rest) {
    if (name == "p" || name == "li") startLine();
    // Cloned, because spans already written may share the parent's format and must not change.
    Ref<TextFormat> format = open_.back().format->clone();
    if (name == "b") format->bold = true;
    if (name == "i") format->italic = true;
    if (name == "u" || name == "a") format->underline = true;
    if (name == "li") format->bullet = true;
    const bool closed = !rest.empty() && rest.back() == '/';
    // Reads name=value pairs. A quoted value runs to the same quote, an unquoted one to the next
    // blank. The rest is dropped once no "=" follows.
    for (size_t at = rest.find_first_not_of(" \t\r\n/"); at < rest.size();
         at = rest.find_first_not_of(" \t\r\n/", at)) {
      const size_t equals = rest.find('=', at);
      if (equals == rest.npos) break;
      size_t begin = std::min(rest.find_first_not_of(" \t\r\n", equals + 1), rest.size());
      const char quote = begin < rest.size() && (rest[begin] == '"' || rest[begin] == '\'') ? rest[begin++] : 0;
      const size_t end = std::min(quote ? rest.find(quote, begin) : rest.find_first_of(" \t\r\n", begin), rest.size());
      std::string attribute = lower(rest.substr(at, equals - at));
      attribute.erase(attribute.find_last_not_of(" \t\r\n") + 1);
      apply(*format, attribute, decode(rest.substr(begin, end - begin)));
      at = end + (quote ? 1 : 0);
    }
    if (!closed) open_.push_back({name, format});
  }

  // Doesn't check which tag the attribute is on, so "color" works on "span" as well as on "font".
  static void apply(TextFormat& format, const std::string& name, const String& value) {
    if (name == "face") format.font = value;
    if (name == "size") {  // "+2" and "-2" are relative to the current size
      const Null<int> size = Std::parseInt(value);
      const bool relative = value.charAt(0) == "+" || value.charAt(0) == "-";
      // With a current size of 14, "-2" gives 12 and "20" gives 20. An unset size counts as 12,
      // and the result is at least 1.
      if (size) format.size = std::max(1, *size + (relative ? format.size.value_or(12) : 0));
    }
    if (name == "color") {
      const String digits = value.charAt(0) == "#" ? "0x"_s + value.substr(1) : value;
      if (const Null<int> color = Std::parseInt(digits)) format.color = *color & 0xFFFFFF;
    }
    if (name == "align") format.align = TextFormatAlign::fromString(value.toLowerCase());
    if (name == "href") format.url = value;
    if (name == "target") format.target = value;
  }

  // Closes the innermost element of this name and those opened inside it: in "<b><i>x</b>", "</b>"
  // ends both, and a later "</i>" finds nothing and is ignored.
  void close(const std::string& name) {
    const auto found = std::find_if(open_.rbegin(), open_.rend(), [&](const Element& one) { return one.name == name; });
    if (found == open_.rend() || name.empty()) return;
    open_.erase(std::prev(found.base()), open_.end());
    // Postponed, so "<p>a</p><p>b</p>" becomes "a\nb" without a break at the end.
    if (name == "p" || name == "li") needsLine_ = true;
  }

  void startLine() {
    if (!result_.text.empty() && result_.text.back() != u'\n') result_.text += u'\n';
    needsLine_ = false;
  }

  void addText(std::string_view raw) {
    std::u16string text = decode(raw).utf16();
    if (condense_) {
      std::u16string condensed;
      // Starting from the last character written joins runs of blanks across tags: "a <b> b</b>"
      // keeps one space. Empty text counts as ending in a space, which drops leading blanks.
      char16_t last = result_.text.empty() ? u' ' : result_.text.back();
      for (char16_t unit : text) {
        if (unit == '\t' || unit == '\r' || unit == '\n') unit = ' ';
        if (unit != ' ' || (last != ' ' && last != '\n')) condensed += unit;
        last = unit;
      }
      text = std::move(condensed);
    }
    if (text.empty()) return;
    // Ignores line breaks and spaces between two paragraphs.
    if (needsLine_) {
      if (text.find_first_not_of(u" \t\r\n") == text.npos) return;
      startLine();
    }
    const int begin = static_cast<int>(result_.text.size());
    const Ref<TextFormat>& format = open_.back().format;
    if (result_.spans.empty()) {
      // Begins at 0 even if a "br" came first, so that the spans cover the text from its start.
      result_.spans.push_back({0, format});
    } else if (!result_.spans.back().format->equals(*format)) {
      result_.spans.push_back({begin, format});
    }
    result_.text += text;
  }

  HtmlText result_;
  std::vector<Element> open_;
  bool condense_;
  bool needsLine_ = false;  // a paragraph has ended; text after it begins a new line
};

}  // namespace

HtmlText readHtml(const String& html, const TextFormat& base, bool condenseWhite) {
  return Reader(base, condenseWhite).read(html.view());
}

}  // namespace openfl::text
