#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::system::macros {

// Which sources were built. Release builds don't tell.
class GitCommitMacro : public Object {
 public:
  static constexpr int commitNumber = 0;
  static inline const String commitHash = "-";
};

}  // namespace jivo::backend::system::macros
