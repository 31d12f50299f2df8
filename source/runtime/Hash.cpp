#include "runtime/Hash.h"

#include <array>
#include <bit>
#include <cmath>

#include "runtime/Packing.h"

namespace {

using Words = std::array<uint32_t, 16>;

// All three take blocks of 64 bytes; the last one ends with the length in bits.
template <bool kBigEnd, class State, class Block>
std::vector<uint8_t> digest(std::string_view data, State state, Block block) {
  const auto word = [](const uint8_t* at) {
    return kBigEnd ? uint32_t{at[0]} << 24 | uint32_t{at[1]} << 16 | uint32_t{at[2]} << 8 | at[3]
                   : uint32_t{at[3]} << 24 | uint32_t{at[2]} << 16 | uint32_t{at[1]} << 8 | at[0];
  };
  const auto take = [&](const uint8_t* bytes) {
    Words words;
    for (size_t i = 0; i < 16; ++i) words[i] = word(bytes + 4 * i);
    State next = state;
    block(next, words);
    for (size_t i = 0; i < state.size(); ++i) state[i] += next[i];
  };
  const auto* bytes = reinterpret_cast<const uint8_t*>(data.data());
  const size_t whole = data.size() / 64 * 64;
  for (size_t at = 0; at < whole; at += 64) take(bytes + at);
  std::vector<uint8_t> rest(bytes + whole, bytes + data.size());
  rest.push_back(0x80);
  while (rest.size() % 64 != 56) rest.push_back(0);
  const uint64_t bits = uint64_t{data.size()} * 8;
  for (int i = 0; i < 8; ++i) rest.push_back(static_cast<uint8_t>(bits >> 8 * (kBigEnd ? 7 - i : i)));
  for (size_t at = 0; at < rest.size(); at += 64) take(&rest[at]);
  std::vector<uint8_t> result;
  for (const uint32_t part : state)
    for (int i = 0; i < 4; ++i) result.push_back(static_cast<uint8_t>(part >> 8 * (kBigEnd ? 3 - i : i)));
  return result;
}

std::vector<uint8_t> md5(std::string_view data) {
  static const auto sines = [] {
    std::array<uint32_t, 64> all;
    for (int i = 0; i < 64; ++i) all[i] = static_cast<uint32_t>(std::floor(std::fabs(std::sin(i + 1)) * 4294967296.0));
    return all;
  }();
  static constexpr int turns[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};
  using State = std::array<uint32_t, 4>;
  return digest<false>(data, State{0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476}, [](State& s, const Words& words) {
    auto& [a, b, c, d] = s;
    for (uint32_t i = 0; i < 64; ++i) {
      const uint32_t round = i / 16;
      const uint32_t mixed = round == 0   ? (b & c) | (~b & d)
                             : round == 1 ? (d & b) | (~d & c)
                             : round == 2 ? b ^ c ^ d
                                          : c ^ (b | ~d);
      const uint32_t from = round == 0 ? i : round == 1 ? 5 * i + 1 : round == 2 ? 3 * i + 5 : 7 * i;
      const uint32_t next = b + std::rotl(a + mixed + sines[i] + words[from % 16], turns[round][i % 4]);
      a = d;
      d = c;
      c = b;
      b = next;
    }
  });
}

std::vector<uint8_t> sha1(std::string_view data) {
  using State = std::array<uint32_t, 5>;
  return digest<true>(data, State{0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476, 0xc3d2e1f0},
                      [](State& s, const Words& words) {
                        std::array<uint32_t, 80> w{};
                        std::copy(words.begin(), words.end(), w.begin());
                        for (size_t i = 16; i < 80; ++i)
                          w[i] = std::rotl(w[i - 3] ^ w[i - 8] ^ w[i - 14] ^ w[i - 16], 1);
                        auto& [a, b, c, d, e] = s;
                        for (size_t i = 0; i < 80; ++i) {
                          const uint32_t mixed = i < 20   ? ((b & c) | (~b & d)) + 0x5a827999
                                                 : i < 40 ? (b ^ c ^ d) + 0x6ed9eba1
                                                 : i < 60 ? ((b & c) | (b & d) | (c & d)) + 0x8f1bbcdc
                                                          : (b ^ c ^ d) + 0xca62c1d6;
                          const uint32_t next = std::rotl(a, 5) + mixed + e + w[i];
                          e = d;
                          d = c;
                          c = std::rotl(b, 30);
                          b = a;
                          a = next;
                        }
                      });
}

// Its numbers are the first bits behind the point of the roots of the first primes.
template <size_t kCount>
std::array<uint32_t, kCount> roots(double power) {
  std::array<uint32_t, kCount> all;
  size_t found = 0;
  for (int n = 2; found < kCount; ++n) {
    bool prime = true;
    for (int d = 2; d * d <= n; ++d) prime = prime && n % d;
    if (!prime) continue;
    const long double root = std::pow(static_cast<long double>(n), static_cast<long double>(1) / power);
    all[found++] = static_cast<uint32_t>((root - std::floor(root)) * 4294967296.0L);
  }
  return all;
}

std::vector<uint8_t> sha256(std::string_view data) {
  static const auto constants = roots<64>(3);
  using State = std::array<uint32_t, 8>;
  return digest<true>(data, State(roots<8>(2)), [](State& s, const Words& words) {
    std::array<uint32_t, 64> w{};
    std::copy(words.begin(), words.end(), w.begin());
    for (size_t i = 16; i < 64; ++i) {
      const uint32_t x = w[i - 15], y = w[i - 2];
      w[i] = w[i - 16] + (std::rotr(x, 7) ^ std::rotr(x, 18) ^ x >> 3) + w[i - 7] +
             (std::rotr(y, 17) ^ std::rotr(y, 19) ^ y >> 10);
    }
    auto& [a, b, c, d, e, f, g, h] = s;
    for (size_t i = 0; i < 64; ++i) {
      const uint32_t one =
          h + (std::rotr(e, 6) ^ std::rotr(e, 11) ^ std::rotr(e, 25)) + ((e & f) ^ (~e & g)) + constants[i] + w[i];
      const uint32_t two = (std::rotr(a, 2) ^ std::rotr(a, 13) ^ std::rotr(a, 22)) + ((a & b) ^ (a & c) ^ (b & c));
      h = g;
      g = f;
      f = e;
      e = d + one;
      d = c;
      c = b;
      b = a;
      a = one + two;
    }
  });
}

}  // namespace

#define HASH(name, function)                                                                    \
  String name::encode(const String& text) { return Bytes::of(function(text.view()))->toHex(); } \
  Ref<Bytes> name::make(const Ref<Bytes>& bytes) { return Bytes::of(function(bytes->view())); }
HASH(Md5, md5)
HASH(Sha1, sha1)
HASH(Sha256, sha256)
#undef HASH

int Crc32::make(const Ref<Bytes>& bytes) { return static_cast<int>(packing::crc32(bytes->view())); }
int Adler32::make(const Ref<Bytes>& bytes) { return static_cast<int>(packing::adler32(bytes->view())); }
