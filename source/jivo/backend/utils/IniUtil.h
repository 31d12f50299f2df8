// Reads .ini files ("key = value" lines), such as the one that contains the tempo of a piece of music. Ignores section
// headings and lines that begin with ";".
#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::utils {

class IniUtil : public Object {
 public:
  static Map<String, String> parseString(const String& text, const Map<String, String>& defaults = nullptr);
  static Map<String, String> parseAsset(const String& path, const Map<String, String>& defaults = nullptr);
};

}  // namespace jivo::backend::utils
