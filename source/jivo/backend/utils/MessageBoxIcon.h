/*
 * Integer constants for the icon that a message box shows, as in NativeAPI's showMessageBox().
 */
#pragma once

#include "runtime/Annotations.h"

namespace jivo::backend::utils {

struct MessageBoxIcon : Abstract {
  static constexpr int MSG_ERROR = 0x10, MSG_QUESTION = 0x20, MSG_WARNING = 0x30, MSG_INFORMATION = 0x40;
};

}  // namespace jivo::backend::utils
