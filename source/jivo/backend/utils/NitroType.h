// Paid subscription of a chat client's user: values of DUser::premiumType.
#pragma once

#include "runtime/Annotations.h"

namespace jivo::backend::utils {

struct NitroType : Abstract {
  static constexpr int NONE = 0, NITRO_CLASSIC = 1, NITRO = 2, NITRO_BASIC = 3;
};

}  // namespace jivo::backend::utils
