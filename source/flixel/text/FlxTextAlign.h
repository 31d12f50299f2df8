/*
 * Gives the names of text alignments as strings, for FlxText::alignment.
 */
#pragma once

#include "runtime/runtime.h"

namespace flixel::text {

struct FlxTextAlign : Abstract {
  static inline const String LEFT = "left", CENTER = "center", RIGHT = "right", JUSTIFY = "justify";
};

}  // namespace flixel::text
