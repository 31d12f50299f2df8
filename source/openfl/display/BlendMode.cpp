/*
 * Converts between blend mode numbers and their lower-case names through one table, searched by
 * name or indexed by number.
 */
#include "openfl/display/BlendMode.h"

namespace openfl::display {

// The position is the mode's number, so the order must match BlendMode.h: names[10] is "normal",
// NORMAL is 10.
static constexpr const char* names[] = {"add",       "alpha",   "darken", "difference", "erase",
                                        "hardlight", "invert",  "layer",  "lighten",    "multiply",
                                        "normal",    "overlay", "screen", "shader",     "subtract"};

Null<int> BlendMode::fromString(const String& value) {
  for (int i = 0; i < static_cast<int>(std::size(names)); ++i)
    if (value == names[i]) return i;
  return {};
}

String BlendMode::toString(Null<int> value) {
  return value && *value >= 0 && *value < static_cast<int>(std::size(names)) ? names[*value] : nullptr;
}

}  // namespace openfl::display
