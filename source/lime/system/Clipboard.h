#pragma once

#include "lime/app/Event.h"

namespace lime::system {

class Clipboard : public Object {
 public:
  static String get_text();  // null if the clipboard holds no text
  static String set_text(const String& value);
};

}  // namespace lime::system
