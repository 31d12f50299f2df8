#define PCRE2_CODE_UNIT_WIDTH 8
#include "runtime/EReg.h"

#include <pcre2.h>

namespace {

int length(std::string_view text) { return String(text).length(); }

// Limits for each search: a pattern with catastrophic backtracking throws an error instead of freezing the game.
pcre2_match_context* limits() {
  static pcre2_match_context* context = [] {
    pcre2_match_context* made = pcre2_match_context_create(nullptr);
    pcre2_set_match_limit(made, 5'000'000);
    pcre2_set_heap_limit(made, 64 * 1024);
    pcre2_jit_stack_assign(made, nullptr, pcre2_jit_stack_create(32 << 10, 64 << 20, nullptr));
    return made;
  }();
  return context;
}

String message(int error) {
  PCRE2_UCHAR text[200];
  pcre2_get_error_message(error, text, sizeof text);
  return reinterpret_cast<const char*>(text);
}

}  // namespace

void EReg::construct(const String& pattern, const String& options) {
  // With MATCH_INVALID_UTF, unpaired surrogates in a text match nothing. Without this flag, the search would fail with
  // an error.
  uint32_t flags = PCRE2_UTF | PCRE2_UCP | PCRE2_MATCH_INVALID_UTF;
  for (char option : options.view()) {
    switch (option) {
      case 'g': global_ = true; break;
      case 'i': flags |= PCRE2_CASELESS; break;
      case 'm': flags |= PCRE2_MULTILINE; break;
      case 's': flags |= PCRE2_DOTALL; break;
      case 'u': break;
      default: throwValue("Unknown option of a regular expression: "_s + options);
    }
  }
  int error;
  size_t at;
  code_ =
      pcre2_compile(reinterpret_cast<PCRE2_SPTR>(pattern.c_str()), pattern.view().size(), flags, &error, &at, nullptr);
  if (!code_)
    throwValue("Regular expression "_s + pattern + ", position "_s +
               Value(length(pattern.view().substr(0, at))).toString() + ": "_s + message(error));
  match_ = pcre2_match_data_create_from_pattern(code_, nullptr);
}

EReg::~EReg() {
  pcre2_match_data_free(match_);
  pcre2_code_free(code_);
}

bool EReg::search(const String& text, size_t from, bool notEmpty) {
  if (text.isNull() || !code_) throwNullReference();
  // Compiles the expression to machine code (JIT) at its tenth search, because that pays off only if it is used often.
  // With JIT, a search also skips the validation of the whole text.
  if (++searches_ == 10) pcre2_jit_compile(code_, PCRE2_JIT_COMPLETE);
  int result = pcre2_match(code_, reinterpret_cast<PCRE2_SPTR>(text.c_str()), text.view().size(), from,
                           notEmpty ? PCRE2_NOTEMPTY_ATSTART : 0, match_, limits());
  if (result < 0 && result != PCRE2_ERROR_NOMATCH) {
    text_ = nullptr;
    throwValue("Regular expression gave up: "_s + message(result));
  }
  text_ = result < 0 ? String() : text;
  return result >= 0;
}

size_t EReg::start(int group) const { return pcre2_get_ovector_pointer(match_)[2 * group]; }
size_t EReg::end(int group) const { return std::max(start(group), pcre2_get_ovector_pointer(match_)[2 * group + 1]); }

bool EReg::match(const String& text) { return search(text, 0); }

String EReg::matched(int group) {
  if (text_.isNull()) throwError("No string matched");
  if (group < 0 || static_cast<uint32_t>(group) >= pcre2_get_ovector_count(match_)) throwError("Invalid group");
  if (start(group) == PCRE2_UNSET) return nullptr;
  return text_.view().substr(start(group), end(group) - start(group));
}

String EReg::matchedLeft() {
  if (text_.isNull()) throwError("No string matched");
  return text_.view().substr(0, start());
}

String EReg::matchedRight() {
  if (text_.isNull()) throwError("No string matched");
  return text_.view().substr(end());
}

Record EReg::matchedPos() {
  const int length = matched(0).length();
  // In ASCII text the byte offset is the position; otherwise the characters before the match must be counted.
  const bool plain = text_.length() == static_cast<int>(text_.view().size());
  return Record{{"pos", plain ? static_cast<int>(start()) : matchedLeft().length()}, {"len", length}};
}

// Replaces the matches in a text. "replacement" may run a script that uses this object for another search, so the
// positions of the match are read before it is called.
template <class Replace>
String EReg::replaceWith(const String& text, Replace replacement) {
  std::string out;
  std::string_view all = text.view();
  size_t copied = 0, from = 0;
  bool afterMatch = false;
  while (from <= all.size() && search(text, from, afterMatch)) {
    size_t first = start(), last = end();
    out.append(all, copied, first - copied);
    out += replacement().view();
    copied = from = last;
    afterMatch = true;
    if (!global_) break;
  }
  return String(out.append(all, copied));
}

String EReg::replace(const String& text, const String& by) {
  if (by.isNull()) throwNullReference();
  return replaceWith(text, [&] {
    std::string out;
    std::string_view form = by.view();
    for (size_t i = 0; i < form.size(); ++i) {
      char next = form[i] == '$' && i + 1 < form.size() ? form[i + 1] : 0;
      if (next >= '1' && next <= '9' && static_cast<uint32_t>(next - '0') < pcre2_get_ovector_count(match_))
        out += matched(next - '0').view();
      else if (next == '$')
        out += '$';
      else {
        out += form[i];
        continue;
      }
      ++i;
    }
    return String(out);
  });
}

String EReg::map(const String& text, const Function& function) {
  return replaceWith(text, [&] { return function(Ref(this)).toString(); });
}

Array<String> EReg::split(const String& text) {
  auto parts = Array<String>::make();
  std::string_view all = text.view();
  size_t copied = 0;
  // Excludes empty matches at the start of the remaining text: they would split off nothing, and the loop would never
  // end.
  while (copied < all.size() && search(text, copied, true) && start() < all.size()) {
    parts.push(all.substr(copied, start() - copied));
    copied = end();
    if (!global_) break;
  }
  parts.push(all.substr(copied));
  return parts;
}
