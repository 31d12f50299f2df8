#pragma once

#include "runtime/StringTools.h"

namespace jivo::backend {

// When an animation that a data file describes is played. Scripts know only the numbers.
struct XMLAnimType {
  static constexpr int NONE = 0;  // when somebody asks for it
  static constexpr int BEAT = 1;  // in turn with the others of its kind, with the music
  static constexpr int LOOP = 2;  // from the beginning, again and again
  static int fromString(const String& text, int def = NONE) {
    String word = StringTools::trim(text).toLowerCase();
    return word == "none" ? NONE : word == "beat" || word == "onbeat" ? BEAT : word == "loop" ? LOOP : def;
  }
};

}  // namespace jivo::backend
