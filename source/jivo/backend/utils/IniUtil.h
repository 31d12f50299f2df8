// Reads small files of "key = value" lines, such as what stands beside a song about its tempo. Sections are
// passed over; ";" starts a comment.
#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::utils {

class IniUtil : public Object {
 public:
  static Map<String, String> parseString(const String& text, const Map<String, String>& defaults = nullptr);
  static Map<String, String> parseAsset(const String& path, const Map<String, String>& defaults = nullptr);
};

}  // namespace jivo::backend::utils
