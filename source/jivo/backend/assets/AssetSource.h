#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::assets {

// Which libraries a look-up searches.
struct AssetSource : Abstract {
  static constexpr bool SOURCE = true;  // the game's own libraries
  static constexpr bool MODS = false;
  static inline const Null<bool> BOTH;
};

}  // namespace jivo::backend::assets
