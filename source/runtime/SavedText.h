// Serialisation: writes values as text and restores them with their types. Floats keep 15 digits.
//
// The format is JSON, which a player can read and repair. Types that JSON lacks become an object whose first key begins
// with "$": {"$map": "String", "entries": [[key, value], ...]}, {"$enum": "package.Name", "value": "Constructor",
// "arguments": [...]} and {"$number": "Infinity"}. Ordinary keys that begin with "$" get another "$".
#pragma once

#include "runtime/runtime.h"

struct SavedText {
  // Returns a value as text. Functions, objects of classes and circular references can't be stored: they become null,
  // and "lost" returns their number. Throws if the value is nested too deeply.
  static std::string write(const Value& value, int& lost);
  // Restores a value from its text. Throws if the text is damaged. Skips map entries whose key is an enum value that
  // the game doesn't know.
  static Value read(const String& text);

  // Chooses between two versions of a record that "mine" and "theirs" have changed differently: true keeps "theirs",
  // false keeps "mine".
  using Stays = bool (*)(const Record& theirs, const Record& mine);
  // Three-way merge: finds what has changed from "before" to "mine", and applies these changes to "theirs", field by
  // field, also within nested records and maps. If both have changed a value, "mine" wins. If "stays" is given, nested
  // records that both have changed aren't merged: "stays" chooses one of the two versions. Throws if one of the texts
  // is damaged.
  static std::string merge(const std::string& before, const std::string& mine, const std::string& theirs,
                           Stays stays = nullptr);
};
