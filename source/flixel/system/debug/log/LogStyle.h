// Appearance of a line in the framework's log. Styles are compared by identity: a copy of ERROR doesn't mark an error.
#pragma once

#include "runtime/runtime.h"

namespace flixel::system::debug::log {

class LogStyle : public Object {
 public:
  void construct(const String& prefix = "", const String& color = "FFFFFF", int size = 12, bool bold = false,
                 bool italic = false, bool underlined = false) {
    this->prefix = prefix;
    this->color = color;
    this->size = size;
    this->bold = bold;
    this->italic = italic;
    this->underlined = underlined;
  }
  static const Ref<LogStyle> NORMAL;
  static const Ref<LogStyle> WARNING;
  static const Ref<LogStyle> ERROR;
  static const Ref<LogStyle> NOTICE;
  static const Ref<LogStyle> CONSOLE;

  String prefix;
  String color;
  int size = 12;
  bool bold = false;
  bool italic = false;
  bool underlined = false;
};

}  // namespace flixel::system::debug::log
