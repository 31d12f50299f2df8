// Regular expressions in Perl syntax. Options: "g" all matches, "i" ignore case, "m" lets ^ and $ match at every line,
// "s" lets . match line breaks; "u" (Unicode) is always on.
#pragma once

#include "runtime/runtime.h"

struct pcre2_real_code_8;
struct pcre2_real_match_data_8;

class EReg : public Object {
 public:
  void construct(const String& pattern, const String& options = "");

  bool match(const String& text);
  // Parts of the last match. These methods throw if nothing was matched.
  String matched(int group);  // null if the group isn't part of the match
  String matchedLeft();
  String matchedRight();
  Record matchedPos();  // a record with the fields pos and len

  // Without the option "g", these methods use only the first match.
  String replace(const String& text, const String& by);  // in "by", $1 to $9 are groups, $$ is a $
  Array<String> split(const String& text);
  String map(const String& text, const Function& function);  // function(this) returns the match's replacement

 protected:
  ~EReg() override;

 private:
  bool search(const String& text, size_t from, bool notEmpty = false);
  size_t start(int group = 0) const;
  size_t end(int group = 0) const;
  template <class Replace>
  String replaceWith(const String& text, Replace replacement);

  pcre2_real_code_8* code_ = nullptr;
  pcre2_real_match_data_8* match_ = nullptr;
  String text_;  // text of the last search; null if it contained no match
  bool global_ = false;
  int searches_ = 0;
};
