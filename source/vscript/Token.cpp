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
      Place& place = places_[at & (places_.size() - 1)];
      if (!place.token) return add(text, hash);
      if (place.hash == hash && place.text == text) return place.token;
    }
  }

 private:
  struct Place {
    size_t hash = 0;
    std::string_view text;
    Ref<Token> token;
  };
  Ref<Token> add(std::string_view text, size_t hash) {
    if (++used_ * 2 > places_.size()) {
      std::vector<Place> before = std::exchange(places_, std::vector<Place>(places_.size() * 4));
      for (Place& place : before)
        if (place.token) keep(std::move(place));
    }
    String interned = String::intern(text);
    Ref<Token> token = make_(interned);
    keep({hash, interned.view(), token});
    return token;
  }
  void keep(Place place) {
    size_t at = place.hash, last = places_.size() - 1;
    while (places_[at & last].token) ++at;
    places_[at & last] = std::move(place);
  }

  Ref<Token> (*make_)(const String&);
  std::vector<Place> places_ = std::vector<Place>(1024);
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
