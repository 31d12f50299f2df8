// Constants for text fields, formats and fonts.
#pragma once

#include "runtime/runtime.h"

namespace openfl::text {

struct AntiAliasType : Abstract {
  static constexpr int ADVANCED = 0, NORMAL = 1;
};
// Plain numbers, not bit flags: BOLD | ITALIC would give 2, which is ITALIC.
struct FontStyle : Abstract {
  static constexpr int BOLD = 0, BOLD_ITALIC = 1, ITALIC = 2, REGULAR = 3;
};
struct FontType : Abstract {
  static constexpr int DEVICE = 0, EMBEDDED = 1, EMBEDDED_CFF = 2;
};
struct GridFitType : Abstract {
  static constexpr int NONE = 0, PIXEL = 1, SUBPIXEL = 2;
};
// NONE is 2, so a value left at zero means CENTER.
struct TextFieldAutoSize : Abstract {
  static constexpr int CENTER = 0, LEFT = 1, NONE = 2, RIGHT = 3;
};
struct TextFieldType : Abstract {
  static constexpr int DYNAMIC = 0, INPUT = 1;
};
// The numbers are positions in the name table of Companions.cpp; change both together.
struct TextFormatAlign : Abstract {
  static constexpr int CENTER = 0, END = 1, JUSTIFY = 2, LEFT = 3, RIGHT = 4, START = 5;
  static Null<int> fromString(const String& value);  // null for an unknown name
  // Null for null and for numbers outside 0 to 5.
  static String toString(Null<int> value);
};

}  // namespace openfl::text
