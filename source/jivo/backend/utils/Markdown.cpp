/*
 * Converts Markdown line by line. markdownToHtml() handles what concerns whole lines, such as code
 * fences, rules and deep headings, and passes the rest to Line, which converts links, inline code,
 * tags and escapes from left to right. All views point into one local string, which must outlive
 * them.
 */
#include "jivo/backend/utils/Markdown.h"

#include <cctype>

namespace jivo::backend::utils {
namespace {

using std::string_view;

// The cast matters: bytes of UTF-8 text can be negative as char, which isalpha() doesn't allow.
bool isLetter(char c) { return std::isalpha(static_cast<unsigned char>(c)); }
bool isPunctuation(char c) { return std::ispunct(static_cast<unsigned char>(c)); }

string_view trimmed(string_view line) {
  size_t begin = line.find_first_not_of(" \t");
  return begin == line.npos ? string_view() : line.substr(begin, line.find_last_not_of(" \t") + 1 - begin);
}

// Whether the line is the given character, three or more times: a horizontal rule, or the underline of a heading.
bool isRowOf(char c, string_view line) { return line.size() >= 3 && line.find_first_not_of(c) == line.npos; }

std::string escaped(string_view text) {
  std::string result;
  for (char c : text) c == '<' ? result += "&lt;" : c == '&' ? result += "&amp;" : result += c;
  return result;
}

std::string link(string_view url, const std::string& text) {
  // Stops at a space or quote, which drops a title after the address and keeps a quote from ending
  // the attribute early.
  std::string address = escaped(url.substr(0, url.find_first_of(" \"")));
  return "<a href=\"" + address + "\">" + text + "</a>";
}

// Each of code(), reference() and tag() either consumes its markup and returns true or leaves
// rest_ untouched and returns false. character() consumes at least one character, so the loop in
// toHtml() ends.
class Line {
 public:
  explicit Line(string_view text) : rest_(text) {}

  std::string toHtml() {
    std::string html;
    while (!rest_.empty())
      if (!code(html) && !reference(html) && !tag(html)) character(html);
    return html;
  }

 private:
  bool code(std::string& html) {
    // A backtick without a partner is left to character().
    size_t end = rest_[0] == '`' ? rest_.find('`', 1) : rest_.npos;
    if (end == rest_.npos) return false;
    html += escaped(rest_.substr(1, end - 1));
    rest_.remove_prefix(end + 1);
    return true;
  }

  // [text](address) becomes a link. An image, ![text](address), is replaced by its text.
  bool reference(std::string& html) {
    const bool picture = rest_.starts_with("![");
    if (!picture && rest_[0] != '[') return false;
    // For "[a](b)", begin is 1, middle 2 and end 5, so the text is "a" and the address "b".
    const size_t begin = picture ? 2 : 1, middle = rest_.find("](", begin);
    const size_t end = middle == rest_.npos ? middle : rest_.find(')', middle);
    if (end == rest_.npos) return false;
    std::string text = escaped(rest_.substr(begin, middle - begin));
    html += picture ? text : link(rest_.substr(middle + 2, end - middle - 2), text);
    rest_.remove_prefix(end + 1);
    return true;
  }

  // <address> becomes a link, and HTML tags are copied. Any other "<" is left to character().
  bool tag(std::string& html) {
    size_t end = rest_[0] == '<' ? rest_.find('>') : rest_.npos;
    if (end == rest_.npos || !(isLetter(rest_[1]) || rest_[1] == '/' || rest_[1] == '!')) return false;
    string_view inside = rest_.substr(1, end - 1);
    // A "://" before any space or "=" marks an address. In a tag with attributes the space comes
    // first, and in "<br>" neither is found, so both are copied.
    html += inside.find("://") < inside.find_first_of(" =") ? link(inside, escaped(inside))
                                                            : std::string(rest_.substr(0, end + 1));
    rest_.remove_prefix(end + 1);
    return true;
  }

  void character(std::string& html) {
    // "\*" yields "*". A backslash at the end of the line stays.
    if (rest_[0] == '\\' && rest_.size() > 1 && isPunctuation(rest_[1])) rest_.remove_prefix(1);
    // "&" isn't escaped here, unlike in escaped(), so that entities such as "&nbsp;" survive.
    rest_[0] == '<' ? html += "&lt;" : html += rest_[0];
    rest_.remove_prefix(1);
  }

  string_view rest_;
};

}  // namespace

String markdownToHtml(const String& markdown) {
  std::string source = markdown.str(), html;
  std::erase(source, '\r');
  bool inCode = false;
  for (string_view text = source; !text.empty();) {
    string_view line = text.substr(0, text.find('\n')), content = trimmed(line);
    const bool ends = line.size() < text.size();
    // "ends" counts as 1 for the line break; the last line may have none.
    text.remove_prefix(line.size() + ends);
    if (content.starts_with("```")) {
      // The fence line itself produces no output. Without a closing fence, the rest of the text is
      // code.
      inCode = !inCode;
    } else if (inCode) {
      html += escaped(line) + "<br>";
    } else if (!isRowOf('=', content)) {
      // The rule becomes an empty line, whereas a row of "=" vanishes together with its line
      // break.
      if (isRowOf('-', content)) line = {};
      // min() covers a line of nothing but "#", where the search finds no other character.
      if (content.starts_with("####"))
        line = trimmed(content.substr(std::min(content.find_first_not_of('#'), content.size())));
      html += Line(line).toHtml() + (ends ? "<br>" : "");
    }
  }
  return String(html);
}

}  // namespace jivo::backend::utils
