/*
 * Gives out one shared token for each distinct text, looked up by hash and made at the first
 * request. Names and operators have a table each, so one text can have a token of either kind.
 * Each table is built at the first call that needs it.
 */
#include "vscript/Token.h"

#include <functional>

namespace vscript {

namespace {

// Table of shared tokens by text. Never emptied: names come from source files, and most are used again.
class Pool {
 public:
  explicit Pool(Ref<Token> (*make)(const String&)) : make_(make) {}

  Ref<Token> find(std::string_view text) {
    size_t hash = std::hash<std::string_view>()(text);
    for (size_t at = hash;; ++at) {
      Slot& slot = slots_[at & (slots_.size() - 1)];
      if (!slot.token) return add(text, hash);
      if (slot.hash == hash && slot.text == text) return slot.token;
    }
  }

 private:
  struct Slot {
    size_t hash = 0;
    std::string_view text;
    Ref<Token> token;
  };
  Ref<Token> add(std::string_view text, size_t hash) {
    // Growing at half full keeps empty slots, at which the probing loops end. The 513th token
    // turns 1024 slots into 4096, still a power of two, as the masks require.
    if (++used_ * 2 > slots_.size()) {
      std::vector<Slot> before = std::exchange(slots_, std::vector<Slot>(slots_.size() * 4));
      for (Slot& slot : before)
        if (slot.token) keep(std::move(slot));
    }
    // The slot's view must point into the interned string, since the caller's text may be gone
    // later.
    String interned = String::intern(text);
    Ref<Token> token = make_(interned);
    keep({hash, interned.view(), token});
    return token;
  }
  void keep(Slot slot) {
    size_t at = slot.hash, last = slots_.size() - 1;
    while (slots_[at & last].token) ++at;
    slots_[at & last] = std::move(slot);
  }

  Ref<Token> (*make_)(const String&);
  std::vector<Slot> slots_ = std::vector<Slot>(1024);
  size_t used_ = 0;
};

}  // namespace

Ref<Token> Token::name(std::string_view text) {
  static auto& pool = *new Pool(&TId);
  return pool.find(text);
}

Ref<Token> Token::op(std::string_view text) {
  static auto& pool = *new Pool(&TOp);
  return pool.find(text);
}

}  // namespace vscript
