#include "runtime/Case.h"

#include <locale.h>
#include <cwctype>

namespace {
// The C library's tables, independent of the locale that the program runs in.
locale_t unicode() {
  static locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  return locale;
}
}  // namespace

uint32_t lowerCase(uint32_t code) noexcept {
  if (code < 128) return code >= 'A' && code <= 'Z' ? code + 32 : code;
  return unicode() ? towlower_l(static_cast<wint_t>(code), unicode()) : code;
}

uint32_t upperCase(uint32_t code) noexcept {
  if (code < 128) return code >= 'a' && code <= 'z' ? code - 32 : code;
  return unicode() ? towupper_l(static_cast<wint_t>(code), unicode()) : code;
}
