// Cache for the names in a data file. The same few names occur thousands of times, and all occurrences of a name share
// one String. The names are also interned, because a Table finds interned names faster. At most 1000 names of a file
// are interned, because interned strings are never freed.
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
