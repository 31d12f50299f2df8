// Values as text, in such a way that they come back as they were.
//
// It is JSON that a player can read and mend. What JSON doesn't know is an object whose first key begins
// with "$": {"$map": [[key, value], ...]}, {"$enum": ["package.Name", "Constructor", arguments...]} and
// {"$number": "Infinity"}. Keys of the player's own that begin so get another "$".
#pragma once

#include "runtime/runtime.h"

struct SavedText {
  // What can't be stored (functions, objects of classes) becomes null; "lost" counts it. Throws when
  // something holds itself.
  static std::string write(const Value& value, int& lost);
  static Value read(const String& text);  // throws when it is damaged
};
