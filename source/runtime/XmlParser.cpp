// XML parser. Xml::parse describes which errors it tolerates.
#include <algorithm>
#include <charconv>

#include "runtime/NameCache.h"
#include "runtime/TextPlace.h"
#include "runtime/Xml.h"

namespace {

// Counts elements opened with ">", not those ended by "/>": 1000 inside each other are accepted,
// and the next one fails in open().
constexpr int kMaxDepth = 1000;

// Parses in a single pass. at_ moves forward through the text, and parent_ is the node that
// receives whatever is read next: open() makes a new element the parent, close() goes back to the
// one above. The text is only viewed, so the caller must keep it alive while the parser runs.
class Parser {
 public:
  explicit Parser(std::string_view text) : text_(text) {}

  Ref<Xml> document() {
    Ref<Xml> document = Xml::createDocument();
    parent_ = document;
    for (unsigned nodes = 1; at_ < text_.size(); ++nodes) {
      if (nodes % 1024 == 0) World::yield();  // lets the game run while a thread reads a large file
      // The order of these tests matters: open() takes anything that starts with "<" and wasn't
      // matched before it. So an unknown "<!x" ends there with "Expected node name".
      if (text_[at_] != '<')
        add(Xml::createPCData(unescaped(upToBracket())));
      else if (take("<!--"))
        add(Xml::createComment(upTo("-->")));
      else if (take("<![CDATA["))
        add(Xml::createCData(upTo("]]>")));
      else if (take("<!DOCTYPE") || take("<!doctype"))
        add(Xml::createDocType(docType()));
      else if (take("<?"))
        add(Xml::createProcessingInstruction(upTo("?>")));
      else if (take("</"))
        close();
      else
        open();
    }
    // parent_ is the document again only if every opened element was closed.
    if (parent_ != document) fail("Unclosed node <"_s + parent_->nodeName + ">"_s);
    return document;
  }

 private:
  // Reports the position at_, so a caller that wants to point elsewhere has to move at_ first, as
  // upTo() and close() do.
  [[noreturn]] void fail(const String& fault) const { throwValue(fault + textPlace(text_, at_)); }

  void add(const Ref<Xml>& node) { parent_->addChild(node); }

  bool take(std::string_view word) {
    // Near the end, compare() sees fewer characters than the word has, which counts as different.
    // This needs at_ <= text_.size(), because compare() throws beyond that.
    if (text_.compare(at_, word.size(), word) != 0) return false;
    at_ += word.size();
    return true;
  }

  void expect(std::string_view word) {
    if (take(word)) return;
    fail(at_ == text_.size() ? "Unexpected end"_s : "Expected "_s + String(word));
  }

  // At the end of the text the search returns npos; min() turns it into the size, so that at_
  // stays in range.
  void skipSpace() { at_ = std::min(text_.find_first_not_of(" \t\r\n", at_), text_.size()); }

  // Returns the text before a mark, and skips the mark.
  std::string_view upTo(std::string_view mark) {
    size_t end = text_.find(mark, at_);
    if (end == std::string_view::npos) {
      at_ = text_.size();
      fail("Unexpected end"_s);
    }
    std::string_view before = text_.substr(at_, end - at_);
    at_ = end + mark.size();
    return before;
  }

  std::string_view upToBracket() {
    size_t from = at_;
    at_ = std::min(text_.find('<', at_), text_.size());
    return text_.substr(from, at_ - from);
  }

  // Reads a DOCTYPE up to its end. Declarations inside are in brackets and may contain ">".
  std::string_view docType() {
    if (at_ < text_.size() && text_[at_] == ' ') ++at_;
    size_t from = at_;
    for (int brackets = 0; at_ < text_.size(); ++at_) {
      char c = text_[at_];
      // In <!DOCTYPE a [<!ENTITY b "c">]> the first ">" is met with brackets at 1 and skipped. The
      // "]" brings it back to 0, so the next ">" is the end.
      brackets += (c == '[') - (c == ']');
      if (c == '>' && brackets <= 0) return text_.substr(from, at_++ - from);
    }
    fail("Unexpected end"_s);
  }

  const String& name(const char* what) {
    size_t from = at_;
    while (at_ < text_.size() && isNamePart(text_[at_])) ++at_;
    if (at_ == from) fail(at_ == text_.size() ? "Unexpected end"_s : "Expected "_s + String(what));
    return names_(text_.substr(from, at_ - from));
  }

  static bool isNamePart(char c) {
    // Bytes from 128 up belong to multi-byte UTF-8 characters. They are accepted without decoding.
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == ':' || c == '.' ||
           c == '_' || c == '-' || static_cast<unsigned char>(c) >= 128;
  }

  // Starts at the "<". The node is added before its attributes are read, but becomes the parent
  // only at ">"; after "/>" the parent stays the same.
  void open() {
    ++at_;
    skipSpace();
    Ref<Xml> node = Xml::createElement(name("node name"));
    add(node);
    for (skipSpace(); !take("/>"); skipSpace()) {
      if (take(">")) {
        if (++depth_ > kMaxDepth) fail("Too many nodes inside each other"_s);
        parent_ = node;
        return;
      }
      String attribute = name("attribute name");
      if (node->exists(attribute)) fail("Duplicate attribute "_s + attribute);
      skipSpace();
      expect("=");
      skipSpace();
      // The value ends at the same kind of quote that began it, so the other kind may appear
      // inside.
      bool single = take("'");
      if (!single) expect("\"");
      // The value is cut out first and unescaped afterwards, so a &quot; inside doesn't end it.
      node->set(attribute, unescaped(upTo(single ? "'" : "\"")));
    }
  }

  void close() {
    // Stays null at the top level. No name equals that, so a stray closing tag fails below.
    String wanted = parent_->nodeType == Xml::Element ? parent_->nodeName : String();
    skipSpace();
    size_t from = at_;
    if (name("node name") != wanted) {
      // Goes back so that the error points at the wrong name instead of behind it.
      at_ = from;
      fail(wanted ? "Expected </"_s + wanted + ">"_s : "Nothing to close here"_s);
    }
    skipSpace();
    expect(">");
    // <a></a> contains an empty text node, <a/> contains nothing.
    if (!parent_->firstChild()) add(Xml::createPCData(""_s));
    parent_ = parent_->parent;
    --depth_;
  }

  // Replaces entities from left to right and never looks at its own output again: "&amp;lt;"
  // becomes "&lt;", not "<".
  static String unescaped(std::string_view text) {
    size_t sign = text.find('&');
    if (sign == std::string_view::npos) return text;
    std::string out;
    while (sign != std::string_view::npos) {
      out.append(text, 0, sign);
      text.remove_prefix(sign);
      // text starts with the "&" here. The limit of 12 characters has room for "&#x10FFFF;" and
      // keeps a lone "&" from searching the whole rest.
      size_t end = text.substr(0, 12).find(';');
      String character = end == std::string_view::npos ? String() : entity(text.substr(1, end - 1));
      if (character) {
        out += character.view();
        text.remove_prefix(end + 1);
        sign = text.find('&');
      } else {
        // Not an entity: the "&" stays in text and is copied with what follows it. The search
        // starts at 1 to get past it.
        sign = text.find('&', 1);
      }
    }
    return String(out.append(text));
  }

  // The character that an entity stands for; null if it is unknown.
  static String entity(std::string_view name) {
    if (name == "lt") return "<"_s;
    if (name == "gt") return ">"_s;
    if (name == "amp") return "&"_s;
    if (name == "quot") return "\""_s;
    if (name == "apos") return "'"_s;
    if (name.size() < 2 || name[0] != '#') return nullptr;
    bool hexadecimal = name[1] == 'x' || name[1] == 'X';
    const char* end = name.data() + name.size();
    int code = 0;
    // Skips "#", and "x" if there is one: "#65" and "#x41" both give 65, the letter A. The checks
    // below refuse trailing characters ("#65a"), zero, negative numbers and anything above the
    // Unicode range.
    auto [stop, error] = std::from_chars(name.data() + 1 + hexadecimal, end, code, hexadecimal ? 16 : 10);
    return error == std::errc() && stop == end && code > 0 && code < 0x110000 ? String::fromCharCode(code) : nullptr;
  }

  std::string_view text_;
  size_t at_ = 0;
  Ref<Xml> parent_;
  int depth_ = 0;
  NameCache names_;
};

}  // namespace

Ref<Xml> Xml::parse(const String& text) {
  if (text.isNull()) throwNullReference();
  // Parser only has a view of the text, and document() lets other threads run. This reference
  // keeps the text alive even if the caller's string changes meanwhile.
  String held = text;
  return Parser(held.view()).document();
}
