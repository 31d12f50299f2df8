/*
 * Turns a byte offset into a line and column by looking at just the text before it.
 */
#include "runtime/TextPlace.h"

#include <algorithm>

#include "runtime/Value.h"

String textPlace(std::string_view text, size_t byte) {
  // An offset past the end counts as the end, because substr() clamps the length.
  std::string_view before = text.substr(0, byte);
  auto lines = std::count(before.begin(), before.end(), '\n');
  String line(before.substr(before.rfind('\n') + 1));  // npos + 1 is 0, the start of the text
  return " at line "_s + Value(static_cast<int>(lines) + 1).toString() + " col "_s +
         Value(line.length() + 1).toString();
}
