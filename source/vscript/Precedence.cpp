/*
 * Numbers the operators by their row in one ordered list and packs them into a hash table that
 * find searches. standard() feeds both maps to the constructor, and a table with other priorities
 * can be built from changed maps. Names longer than eight bytes don't fit the packed key and are
 * left out.
 */
#include "vscript/Precedence.h"

namespace vscript {

namespace {

struct Group {
  std::initializer_list<const char*> operators;
  bool rightAssociative = false;
};
// From the highest precedence to the lowest.
constexpr Group kGroups[] = {
    {{"%"}},
    {{"*", "/"}},
    {{"+", "-"}},
    {{"<<", ">>", ">>>"}},
    {{"|", "&", "^"}},
    {{"==", "!=", ">", "<", ">=", "<="}},
    {{"..."}},
    {{"&&"}},
    {{"||"}},
    {{"=", "+=", "-=", "*=", "/=", "%=", "<<=", ">>=", ">>>=", "|=", "&=", "^=", "=>", "\?\?="}, true},
    {{"->", "??"}},
    {{"is"}},
};

}  // namespace

// The row index is the priority: "%" gets 0, "*" and "/" get 1, "is" gets 11.
Map<String, int> Precedence::priorities() {
  auto all = Map<String, int>::make();
  int priority = 0;
  for (const Group& group : kGroups) {
    for (const char* op : group.operators) all.set(op, priority);
    ++priority;
  }
  for (const char* op : {"!", "~"}) all.set(op, -2);
  for (const char* op : {"++", "--"}) all.set(op, kPostfix);
  return all;
}

Map<String, bool> Precedence::rightAssociative() {
  auto all = Map<String, bool>::make();
  for (const Group& group : kGroups)
    for (const char* op : group.operators)
      if (group.rightAssociative) all.set(op, true);
  return all;
}

Precedence::Precedence(const Map<String, int>& priorities, const Map<String, bool>& rightAssociative) {
  size_t used = 0;
  for (auto [text, priority] : priorities) {
    // Fewer than half of the slots are filled, so the probe below and the one in find always reach
    // an empty slot and end.
    if (text.isEmpty() || text.view().size() > sizeof(uint64_t) || ++used >= kSlots / 2) continue;
    uint64_t letters = pack(text.view());
    size_t at = slot(letters);
    while (slots_[at].letters) at = (at + 1) % kSlots;
    slots_[at] = {letters, Token::op(text.view()), priority, rightAssociative.get(text)};
  }
}

const Precedence& Precedence::standard() {
  static const auto* table = new Precedence(priorities(), rightAssociative());
  return *table;
}

}  // namespace vscript
