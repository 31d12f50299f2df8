#pragma once

#include "runtime/runtime.h"

namespace jivo::menus {

// Returns each name once, ignoring case, in the order of the listing: several mods and add-ons may contain the same
// song or week, and file names are case-insensitive.
inline Array<String> uniqueNames(const Array<String>& listing) {
  auto names = Array<String>::make();
  auto known = Map<String, bool>::make();
  for (const String& name : listing) {
    if (known.exists(name.toLowerCase())) continue;
    known.set(name.toLowerCase(), true);
    names.push(name);
  }
  return names;
}

}  // namespace jivo::menus
