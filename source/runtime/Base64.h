// Bytes as text of 64 characters.
#pragma once

#include "runtime/Bytes.h"

class Base64 : public Object {
 public:
  static String encode(const Ref<Bytes>& bytes, bool complement = true);  // filled up with "="
  // Both alphabets; blanks and line breaks don't matter.
  static Ref<Bytes> decode(const String& text, bool complement = true);
  static String urlEncode(const Ref<Bytes>& bytes, bool complement = false);
  static Ref<Bytes> urlDecode(const String& text, bool complement = false) { return decode(text, complement); }
  HIDDEN static std::vector<uint8_t> bytesOf(std::string_view text);
};
