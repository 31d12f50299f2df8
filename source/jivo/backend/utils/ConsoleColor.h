// The 16 colours of a console, with the numbers that mods use.
#pragma once

#include "runtime/Annotations.h"

namespace jivo::backend::utils {

struct ConsoleColor : Abstract {
  static constexpr int BLACK = 0, DARKBLUE = 1, DARKGREEN = 2, DARKCYAN = 3, DARKRED = 4, DARKMAGENTA = 5,
                       DARKYELLOW = 6, LIGHTGRAY = 7, GRAY = 8, BLUE = 9, GREEN = 10, CYAN = 11, RED = 12, MAGENTA = 13,
                       YELLOW = 14, WHITE = 15, NONE = -1;  // NONE: default colour
};

}  // namespace jivo::backend::utils
