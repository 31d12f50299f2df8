// Regular expressions, in Perl's syntax. Options: g all matches, i ignore case, m lines, s a point
// matches line breaks too, u is always on.
#pragma once

#include "runtime/runtime.h"

struct pcre2_real_code_8;
struct pcre2_real_match_data_8;

class EReg : public Object {
 public:
  void construct(const String& pattern, const String& options = "");

  bool match(const String& text);
  // About the last match; they throw when there was none.
  String matched(int group);  // null when the group took no part
  String matchedLeft();
  String matchedRight();
  Record matchedPos();  // pos and len

  // Without g only the first match counts.
  String replace(const String& text, const String& by);  // $1 to $9 are groups, $$ is a $
  Array<String> split(const String& text);
  String map(const String& text, const Function& function);  // gets this, returns the replacement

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
  String text_;  // of the last match; null when it found nothing
  bool global_ = false;
  int searches_ = 0;
};
