/*
 * Finds the syntax tree node of an instruction by binary search in the positions, which must be
 * sorted by "from".
 */
#include "vscript/Code.h"

#include <algorithm>

namespace vscript {

const Expr* Code::nodeAt(const Word* at) const {
  int offset = static_cast<int>(at - words.data());
  auto after = std::upper_bound(positions.begin(), positions.end(), offset,
                                [](int offset, const Position& position) { return offset < position.from; });
  // Instructions before the first entry belong to the code's own node.
  return after == positions.begin() ? node.get() : std::prev(after)->node.get();
}

}  // namespace vscript
