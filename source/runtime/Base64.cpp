/*
 * Converts between bytes and Base64 text by shifting bits through a small accumulator, where
 * "count" is the number of bits not yet written; both alphabets share one encoder and one decoder.
 */
#include "runtime/Base64.h"

std::vector<uint8_t> Base64::bytesOf(std::string_view text) {
  std::vector<uint8_t> bytes;
  uint32_t bits = 0;
  int count = 0;
  for (char c : text) {
    int digit = c >= 'A' && c <= 'Z'   ? c - 'A'
                : c >= 'a' && c <= 'z' ? c - 'a' + 26
                : c >= '0' && c <= '9' ? c - '0' + 52
                : c == '+' || c == '-' ? 62
                : c == '/' || c == '_' ? 63
                                       : -1;
    if (digit < 0) continue;  // skips blanks, line breaks and padding
    bits = bits << 6 | static_cast<uint32_t>(digit);
    // Bits already written stay above the low "count" bits, and the cast cuts them off. "TQ" is 19
    // and 16, which makes 1232; shifted right by 4 it gives 77, "M", and the 4 bits left over are
    // dropped.
    if ((count += 6) >= 8) bytes.push_back(static_cast<uint8_t>(bits >> (count -= 8)));
  }
  return bytes;
}

static String textOf(std::string_view bytes, bool complement, const char* lastTwo) {
  static constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
  std::string text;
  text.reserve(bytes.size() * 4 / 3 + 4);
  uint32_t bits = 0;
  int count = 0;
  const auto put = [&](uint32_t digit) { text += digit < 62 ? letters[digit] : lastTwo[digit - 62]; };
  for (char c : bytes) {
    bits = bits << 8 | static_cast<uint8_t>(c);
    for (count += 8; count >= 6;) put(bits >> (count -= 6) & 63);
  }
  // Fills the last digit with zero bits: "M" (77) gives 19, "T", then its last 2 bits become 16,
  // "Q". Padding makes this "TQ==".
  if (count > 0) put(bits << (6 - count) & 63);
  while (complement && text.size() % 4) text += '=';
  return String(std::string_view(text));
}

String Base64::encode(const Ref<Bytes>& bytes, bool complement) { return textOf(bytes->view(), complement, "+/"); }
String Base64::urlEncode(const Ref<Bytes>& bytes, bool complement) { return textOf(bytes->view(), complement, "-_"); }
// The flag has no effect, because padding is skipped if present and not missed if absent.
Ref<Bytes> Base64::decode(const String& text, bool) { return Bytes::of(bytesOf(text.view())); }
