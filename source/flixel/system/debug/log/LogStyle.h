// How a line of the framework's log looks. The styles are compared by identity.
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
  static inline const Ref<LogStyle> NORMAL = make<LogStyle>();
  static inline const Ref<LogStyle> WARNING = make<LogStyle>("[WARNING] ", "D9F85C", 12);
  static inline const Ref<LogStyle> ERROR = make<LogStyle>("[ERROR] ", "FF8888", 12);
  static inline const Ref<LogStyle> NOTICE = make<LogStyle>("[NOTICE] ", "5CF878", 12);
  static inline const Ref<LogStyle> CONSOLE = make<LogStyle>("> ", "5A96FA", 12);

  String prefix;
  String color;
  int size = 12;
  bool bold = false;
  bool italic = false;
  bool underlined = false;
};

}  // namespace flixel::system::debug::log
