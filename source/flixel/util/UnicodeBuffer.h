#pragma once

#include "runtime/StringBuf.h"

namespace flixel::util {

// String builder that also accepts code points beyond U+FFFF.
struct UnicodeBuffer : Abstract {
  static Ref<StringBuf> construct() { return make<StringBuf>(); }
  static Ref<StringBuf> addChar(const Ref<StringBuf>& buffer, int character) {
    buffer->addChar(character);
    return buffer;
  }
  static String toString(const Ref<StringBuf>& buffer) { return buffer->toString(); }
};

}  // namespace flixel::util
