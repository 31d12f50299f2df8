/*
 * Numbers for choosing a menu sound, passed as a plain int, for example to
 * CoolUtil::playMenuSFX().
 */
#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::utils {

// The sounds of menus.
struct CoolSfx : Abstract {
  static constexpr int SCROLL = 0;
  static constexpr int CONFIRM = 1;
  static constexpr int CANCEL = 2;
  static constexpr int CHECKED = 3;
  static constexpr int UNCHECKED = 4;
  static constexpr int WARNING = 5;
};

}  // namespace jivo::backend::utils
