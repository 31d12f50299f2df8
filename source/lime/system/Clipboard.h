#pragma once

#include "lime/app/Event.h"

namespace lime::system {

class Clipboard : public Object {
 public:
  static String get_text();  // null when it holds none
  static String set_text(const String& value);
};

}  // namespace lime::system
