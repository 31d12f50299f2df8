/*
 * Numbers the log levels in the order of the logger's tag table.
 */
#pragma once

#include "runtime/Annotations.h"

namespace jivo::backend::system {

struct Level : Abstract {
  static constexpr int INFO = 0, WARNING = 1, ERROR = 2, TRACE = 3, VERBOSE = 4;
};

}  // namespace jivo::backend::system
