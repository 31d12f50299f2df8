// Values as text, in such a way that they come back as they were.
//
// It is JSON that a player can read and mend. What JSON doesn't know is an object whose first key begins
// with "$": {"$map": "String", "entries": [[key, value], ...]}, {"$enum": "package.Name", "value": "Constructor",
// "arguments": [...]} and {"$number": "Infinity"}. Keys of the player's own that begin so get another "$".
#pragma once

#include "runtime/runtime.h"

struct SavedText {
  // What can't be stored (functions, objects of classes) becomes null; "lost" counts it. Throws when
  // something holds itself.
  static std::string write(const Value& value, int& lost);
  // Throws when it is damaged. A map's entry whose key is of a kind that the game doesn't know is left out.
  static Value read(const String& text);

  // Of two records that were both changed: whether this one stays.
  using Stays = bool (*)(const Record& theirs, const Record& mine);
  // The record "theirs" with everything in it that was changed on the way from "before" to "mine", name by name in
  // records and maps. What both have changed is mine. With "stays", the records inside are wholes, and it decides.
  // Throws when one of the texts is damaged.
  static std::string merge(const std::string& before, const std::string& mine, const std::string& theirs,
                           Stays stays = nullptr);
};
