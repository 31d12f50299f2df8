#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::system {

// Result of applying an element of a data file.
struct ErrorCode : Abstract {
  static constexpr int OK = 0;
  static constexpr int FAILED = 1;
  static constexpr int MISSING_PROPERTY = 2;
  static constexpr int TYPE_INCORRECT = 3;
  static constexpr int VALUE_NULL = 4;
  static constexpr int REFLECT_ERROR = 5;
};

}  // namespace jivo::backend::system
