// The "type" of a user record that GitHub sends.
#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::system::github {

struct GitHubUserType : Abstract {
  static inline const String USER = "User", ORGANIZATION = "Organization";
};

}  // namespace jivo::backend::system::github
