#pragma once

#include "runtime/StringTools.h"

namespace jivo::backend {

// When an animation from a data file is played. Scripts use the numbers, because they can't see these names.
struct XMLAnimType {
  static constexpr int NONE = 0;  // only when playAnim() is called
  static constexpr int BEAT = 1;  // on the beat, one after another: see JivoSprite::beatAnims
  static constexpr int LOOP = 2;  // as soon as it is loaded, and repeated
  static int fromString(const String& text, int def = NONE) {
    String word = StringTools::trim(text).toLowerCase();
    return word == "none" ? NONE : word == "beat" || word == "onbeat" ? BEAT : word == "loop" ? LOOP : def;
  }
};

}  // namespace jivo::backend
