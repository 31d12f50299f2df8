#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::system::macros {

// Commit that the program was built from. Release builds don't contain it.
class GitCommitMacro : public Object {
 public:
  static constexpr int commitNumber = 0;
  static inline const String commitHash = "-";
};

}  // namespace jivo::backend::system::macros
