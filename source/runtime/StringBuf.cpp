#include "runtime/StringBuf.h"

void StringBuf::add(const Value& value) {
  String text = value.toString();
  std::string_view next = text.view();
  length_ += text.length();
  // If the two halves of a surrogate pair were added one after the other, joins them to one character.
  if (next.size() >= 3 && next[0] == '\xED' && text_.size() >= 3 && text_[text_.size() - 3] == '\xED') {
    text = String(text_.substr(text_.size() - 3)) + text;
    next = text.view();
    text_.resize(text_.size() - 3);
  }
  text_ += next;
}

void StringBuf::addChar(int code) { add(String::fromCharCode(code)); }
void StringBuf::addSub(const String& text, int position, Null<int> length) { add(text.substr(position, length)); }
String StringBuf::toString() { return String(text_); }
