#pragma once

#include "runtime/StringBuf.h"

namespace flixel::util {

// A text that grows character by character, also by those beyond the first 65,536.
struct UnicodeBuffer : Abstract {
  static Ref<StringBuf> construct() { return make<StringBuf>(); }
  static Ref<StringBuf> addChar(const Ref<StringBuf>& buffer, int character) {
    buffer->addChar(character);
    return buffer;
  }
  static String toString(const Ref<StringBuf>& buffer) { return buffer->toString(); }
};

}  // namespace flixel::util
