#pragma once

#include "runtime/runtime.h"

namespace openfl::display {

struct ShaderParameterType : Abstract {
  static constexpr int BOOL = 0, BOOL2 = 1, BOOL3 = 2, BOOL4 = 3;
  static constexpr int FLOAT = 4, FLOAT2 = 5, FLOAT3 = 6, FLOAT4 = 7;
  static constexpr int INT = 8, INT2 = 9, INT3 = 10, INT4 = 11;
  static constexpr int MATRIX2X2 = 12, MATRIX2X3 = 13, MATRIX2X4 = 14, MATRIX3X2 = 15, MATRIX3X3 = 16, MATRIX3X4 = 17,
                       MATRIX4X2 = 18, MATRIX4X3 = 19, MATRIX4X4 = 20;
};

// Uniform or attribute that a shader declares, and its value: a number, boolean, vector or matrix.
class ShaderParameter : public Object {
 public:
  String name;
  Null<int> type;      // a ShaderParameterType; null if the declared type is unknown
  Array<Value> value;  // null until it is set
  int index = -1;      // index in the compiled program; -1 if the program doesn't use it
  int __length = 1;
  int __arrayLength = 1;
  bool __isBool = false;
  bool __isFloat = false;
  bool __isInt = false;
  bool __isUniform = false;
  Array<double> __uniformMatrix;
};

}  // namespace openfl::display
