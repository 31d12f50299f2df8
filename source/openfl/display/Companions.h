// Named integer constants of this package that have no header of their own.
#pragma once

#include "runtime/runtime.h"

namespace openfl::display {

// The values are separate bits, so channels can be combined in a mask: RED | BLUE is 5.
struct BitmapDataChannel : Abstract {
  static constexpr int RED = 1;
  static constexpr int GREEN = 2;
  static constexpr int BLUE = 4;
  static constexpr int ALPHA = 8;
};
// ROUND is 1 here but 2 in JointStyle, so the two sets of numbers can't be swapped.
struct CapsStyle : Abstract {
  static constexpr int NONE = 0;
  static constexpr int ROUND = 1;
  static constexpr int SQUARE = 2;
};
struct GradientType : Abstract {
  static constexpr int LINEAR = 0;
  static constexpr int RADIAL = 1;
};
// The numbers identify the kind of path step, so a list of commands can be stored as plain
// integers.
struct GraphicsPathCommand : Abstract {
  static constexpr int NO_OP = 0;
  static constexpr int MOVE_TO = 1;
  static constexpr int LINE_TO = 2;
  static constexpr int CURVE_TO = 3;
  static constexpr int WIDE_MOVE_TO = 4;
  static constexpr int WIDE_LINE_TO = 5;
  static constexpr int CUBIC_CURVE_TO = 6;
};
struct GraphicsPathWinding : Abstract {
  static constexpr int EVEN_ODD = 0;
  static constexpr int NON_ZERO = 1;
};
struct InterpolationMethod : Abstract {
  static constexpr int LINEAR_RGB = 0;
  static constexpr int RGB = 1;
};
struct JointStyle : Abstract {
  static constexpr int BEVEL = 0;
  static constexpr int MITER = 1;
  static constexpr int ROUND = 2;
};
// Numbered alphabetically, so 0 is HORIZONTAL. A variable that should mean NORMAL must be set to 2
// explicitly.
struct LineScaleMode : Abstract {
  static constexpr int HORIZONTAL = 0;
  static constexpr int NONE = 1;
  static constexpr int NORMAL = 2;
  static constexpr int VERTICAL = 3;
};
// Zero means ALWAYS, not "no snapping", which is NEVER, 2.
struct PixelSnapping : Abstract {
  static constexpr int ALWAYS = 0;
  static constexpr int AUTO = 1;
  static constexpr int NEVER = 2;
};
struct SpreadMethod : Abstract {
  static constexpr int PAD = 0;
  static constexpr int REFLECT = 1;
  static constexpr int REPEAT = 2;
};
// NONE is 1, between the two directions. A zero-initialised value therefore selects NEGATIVE, and
// a test for "no culling" must compare with NONE.
struct TriangleCulling : Abstract {
  static constexpr int NEGATIVE = 0;
  static constexpr int NONE = 1;
  static constexpr int POSITIVE = 2;
};

}  // namespace openfl::display
