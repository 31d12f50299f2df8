// What somebody pays the chat client, as a user's premiumType has it.
#pragma once

#include "runtime/Annotations.h"

namespace jivo::backend::utils {

struct NitroType : Abstract {
  static constexpr int NONE = 0, NITRO_CLASSIC = 1, NITRO = 2, NITRO_BASIC = 3;
};

}  // namespace jivo::backend::utils
