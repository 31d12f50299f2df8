// Named integer constants of this package, for scripts. The engine itself uses only the texture filters and wrap modes,
// for shader inputs.
#pragma once

#include "runtime/runtime.h"

namespace openfl::display3D {

// Gives scripts plain integers for the settings of a 3D context. Only the clear masks are bits
// that can be combined: COLOR | STENCIL is 5, and ALL is 1 | 2 | 4. The other groups count up from
// 0, so 0 is a real choice there and not "unset". The numbers aren't those of OpenGL and must be
// translated before they are passed to it.
struct Context3DClearMask : Abstract {
  static constexpr int COLOR = 1;
  static constexpr int DEPTH = 2;
  static constexpr int STENCIL = 4;
  static constexpr int ALL = 7;
};
// A factor scales the source or the destination colour before the two are added. With SOURCE_ALPHA
// and ONE_MINUS_SOURCE_ALPHA, a source alpha of 0.25 gives a quarter of the new colour and three
// quarters of the old.
struct Context3DBlendFactor : Abstract {
  static constexpr int DESTINATION_ALPHA = 0;
  static constexpr int DESTINATION_COLOR = 1;
  static constexpr int ONE = 2;
  static constexpr int ONE_MINUS_DESTINATION_ALPHA = 3;
  static constexpr int ONE_MINUS_DESTINATION_COLOR = 4;
  static constexpr int ONE_MINUS_SOURCE_ALPHA = 5;
  static constexpr int ONE_MINUS_SOURCE_COLOR = 6;
  static constexpr int SOURCE_ALPHA = 7;
  static constexpr int SOURCE_COLOR = 8;
  static constexpr int ZERO = 9;
};
struct Context3DBufferUsage : Abstract {
  static constexpr int DYNAMIC_DRAW = 0;
  static constexpr int STATIC_DRAW = 1;
};
// Not flags: LESS | GREATER is 6, which is NEVER and not NOT_EQUAL.
struct Context3DCompareMode : Abstract {
  static constexpr int ALWAYS = 0;
  static constexpr int EQUAL = 1;
  static constexpr int GREATER = 2;
  static constexpr int GREATER_EQUAL = 3;
  static constexpr int LESS = 4;
  static constexpr int LESS_EQUAL = 5;
  static constexpr int NEVER = 6;
  static constexpr int NOT_EQUAL = 7;
};
struct Context3DMipFilter : Abstract {
  static constexpr int MIPLINEAR = 0;
  static constexpr int MIPNEAREST = 1;
  static constexpr int MIPNONE = 2;
};
struct Context3DProfile : Abstract {
  static constexpr int BASELINE = 0;
  static constexpr int BASELINE_CONSTRAINED = 1;
  static constexpr int BASELINE_EXTENDED = 2;
  static constexpr int ENHANCED = 3;
  static constexpr int STANDARD = 4;
  static constexpr int STANDARD_CONSTRAINED = 5;
  static constexpr int STANDARD_EXTENDED = 6;
};
struct Context3DProgramFormat : Abstract {
  static constexpr int AGAL = 0;
  static constexpr int GLSL = 1;
};
struct Context3DProgramType : Abstract {
  static constexpr int FRAGMENT = 0;
  static constexpr int VERTEX = 1;
};
struct Context3DRenderMode : Abstract {
  static constexpr int AUTO = 0;
  static constexpr int SOFTWARE = 1;
};
// The variants differ at the ends of the range: in an 8-bit stencil buffer, incrementing 255 gives
// 255 with SATURATE and 0 with WRAP.
struct Context3DStencilAction : Abstract {
  static constexpr int DECREMENT_SATURATE = 0;
  static constexpr int DECREMENT_WRAP = 1;
  static constexpr int INCREMENT_SATURATE = 2;
  static constexpr int INCREMENT_WRAP = 3;
  static constexpr int INVERT = 4;
  static constexpr int KEEP = 5;
  static constexpr int SET = 6;
  static constexpr int ZERO = 7;
};
// The order says nothing about quality: 16X is 0 and 2X is 1, so values can't be compared by size.
struct Context3DTextureFilter : Abstract {
  static constexpr int ANISOTROPIC16X = 0;
  static constexpr int ANISOTROPIC2X = 1;
  static constexpr int ANISOTROPIC4X = 2;
  static constexpr int ANISOTROPIC8X = 3;
  static constexpr int LINEAR = 4;
  static constexpr int NEAREST = 5;
};
struct Context3DTextureFormat : Abstract {
  static constexpr int BGR_PACKED = 0;
  static constexpr int BGRA = 1;
  static constexpr int BGRA_PACKED = 2;
  static constexpr int COMPRESSED = 3;
  static constexpr int COMPRESSED_ALPHA = 4;
  static constexpr int RGBA_HALF_FLOAT = 5;
};
// NONE is 3, so a test for zero finds BACK instead.
struct Context3DTriangleFace : Abstract {
  static constexpr int BACK = 0;
  static constexpr int FRONT = 1;
  static constexpr int FRONT_AND_BACK = 2;
  static constexpr int NONE = 3;
};
// The value equals the number of components only for the FLOAT names. BYTES_4 is 0, but takes four
// bytes, as much as FLOAT_1.
struct Context3DVertexBufferFormat : Abstract {
  static constexpr int BYTES_4 = 0;
  static constexpr int FLOAT_1 = 1;
  static constexpr int FLOAT_2 = 2;
  static constexpr int FLOAT_3 = 3;
  static constexpr int FLOAT_4 = 4;
};
// U and V wrap separately: with CLAMP_U_REPEAT_V, u = 1.25 reads the edge, while v = 1.25 reads
// the same texel as 0.25.
struct Context3DWrapMode : Abstract {
  static constexpr int CLAMP = 0;
  static constexpr int CLAMP_U_REPEAT_V = 1;
  static constexpr int REPEAT = 2;
  static constexpr int REPEAT_U_CLAMP_V = 3;
};

}  // namespace openfl::display3D
