/*
 * Converts ASCII letters by flipping one bit, and well-formed longer UTF-8 sequences through the C
 * library's wide-character functions.
 */
#include "runtime/Case.h"

#include <locale.h>
#include <wctype.h>

#include <algorithm>

#include "runtime/Utf8.h"

namespace {

// The C library's Unicode tables, independent of the user's locale.
locale_t unicode() {
  static locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  return locale;
}

std::string recased(std::string_view text, char first, char last, wint_t (*change)(wint_t, locale_t)) {
  std::string out;
  out.reserve(text.size());
  for (size_t i = 0; i < text.size();) {
    const char c = text[i];
    const size_t width = utf8::width(static_cast<unsigned char>(c));
    // Also false if the locale couldn't be created: the bytes of the sequence are then copied
    // unchanged, one at a time.
    if (width > 1 && i + width <= text.size() && unicode() && utf8::wellFormed(text.data() + i, width)) {
      utf8::appendCode(out, change(utf8::decode(text.data() + i), unicode()));
      i += width;
    } else {
      // Cases of an ASCII letter differ by 32: 'A' is 65, 'a' is 97.
      out += c >= first && c <= last ? static_cast<char>(c ^ 32) : c;
      ++i;
    }
  }
  return out;
}

}  // namespace

std::string lowerCase(std::string_view text) { return recased(text, 'A', 'Z', towlower_l); }
std::string upperCase(std::string_view text) { return recased(text, 'a', 'z', towupper_l); }
