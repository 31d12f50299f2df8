// Base64 encoding: bytes as ASCII text.
#pragma once

#include "runtime/Bytes.h"

class Base64 : public Object {
 public:
  static String encode(const Ref<Bytes>& bytes, bool complement = true);  // complement: pad with "="
  // Accepts both alphabets, standard and URL-safe. Ignores other characters, such as line breaks.
  static Ref<Bytes> decode(const String& text, bool complement = true);
  static String urlEncode(const Ref<Bytes>& bytes, bool complement = false);
  static Ref<Bytes> urlDecode(const String& text, bool complement = false) { return decode(text, complement); }
  HIDDEN static std::vector<uint8_t> bytesOf(std::string_view text);
};
