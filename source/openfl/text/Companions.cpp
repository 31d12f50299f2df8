/*
 * Converts alignment names to the numbers of TextFormatAlign and back, with one table for both
 * directions.
 */
#include "openfl/text/Companions.h"

namespace openfl::text {

// Indexed by the constants, so the order must match: "justify" at 2 is JUSTIFY.
static constexpr const char* alignments[] = {"center", "end", "justify", "left", "right", "start"};

Null<int> TextFormatAlign::fromString(const String& value) {
  for (int i = 0; i < static_cast<int>(std::size(alignments)); ++i)
    if (value == alignments[i]) return i;
  return {};
}

String TextFormatAlign::toString(Null<int> value) {
  return value && *value >= 0 && *value < static_cast<int>(std::size(alignments)) ? alignments[*value] : nullptr;
}

}  // namespace openfl::text
