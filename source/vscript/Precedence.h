// Table of all operators with their precedence. All parsers share the standard table, except parsers whose opPriority
// or opRightAssoc a script has used.
#pragma once

#include <array>

#include "runtime/Map.h"
#include "vscript/Token.h"

namespace vscript {

class Precedence {
 public:
  struct Operator {
    uint64_t letters = 0;
    Ref<Token> token;
    int priority = 0;  // a smaller number binds more tightly; negative for unary operators
    bool rightAssociative = false;
  };
  static constexpr int kPostfix = -1;  // priority of "++" and "--", which may also be prefixes

  static const Precedence& standard();
  static Map<String, int> priorities();
  static Map<String, bool> rightAssociative();
  Precedence(const Map<String, int>& priorities, const Map<String, bool>& rightAssociative);

  // Returns null if there is no such operator.
  const Operator* find(std::string_view text) const {
    if (text.empty() || text.size() > sizeof(uint64_t)) return nullptr;
    uint64_t letters = pack(text);
    for (size_t at = slot(letters);; at = (at + 1) % kSlots) {
      if (slots_[at].letters == letters) return &slots_[at];
      if (!slots_[at].letters) return nullptr;
    }
  }

 private:
  static constexpr size_t kSlots = 256;
  static uint64_t pack(std::string_view text) {
    uint64_t letters = 0;
    for (char c : text) letters = letters << 8 | static_cast<unsigned char>(c);
    return letters;
  }
  static size_t slot(uint64_t letters) { return letters * 0x9E3779B97F4A7C15u >> 56; }
  std::array<Operator, kSlots> slots_;
};

}  // namespace vscript
