#include "vscript/Token.h"

#include <unordered_map>

namespace vscript {

namespace {

// Never emptied: names come from sources, and most come again.
using Pool = std::unordered_map<std::string_view, Ref<Token>>;

const Ref<Token>& pooled(Pool& pool, std::string_view text, Ref<Token> (*make)(const String&)) {
  auto found = pool.find(text);
  if (found != pool.end()) return found->second;
  String interned = String::intern(text);
  return pool.emplace(interned.view(), make(interned)).first->second;
}

}  // namespace

const Ref<Token>& Token::name(std::string_view text) {
  static auto* pool = new Pool();
  return pooled(*pool, text, &TId);
}

const Ref<Token>& Token::op(std::string_view text) {
  static auto* pool = new Pool();
  return pooled(*pool, text, &TOp);
}

}  // namespace vscript
