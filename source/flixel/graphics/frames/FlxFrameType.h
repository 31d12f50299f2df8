/*
 * Tells a frame that holds pixels from one that draws nothing or a glyph.
 */
#pragma once

#include "runtime/runtime.h"

namespace flixel::graphics::frames {

struct FlxFrameType : Abstract {
  static constexpr int REGULAR = 0;
  static constexpr int EMPTY = 1;  // draws nothing
  static constexpr int GLYPH = 2;
};

}  // namespace flixel::graphics::frames
