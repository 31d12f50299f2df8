// Data files repeat the same few names by the thousand: each becomes one String. They are interned as
// well, because the code that reads the files asks with interned names; only so many, since interned
// text stays for ever.
#pragma once

#include <iterator>

#include "runtime/String.h"

class NameCache {
 public:
  const String& operator()(std::string_view text) {
    if (text.empty()) return names_[0] = "";
    String& name = names_[(text.size() * 31 + text.front() * 7 + text.back()) % std::size(names_)];
    if (name.isNull() || name.view() != text)
      name = interned_ < 1000 && text.size() <= 40 ? ++interned_, String::intern(text) : String(text);
    return name;
  }

 private:
  int interned_ = 0;
  String names_[256];
};
