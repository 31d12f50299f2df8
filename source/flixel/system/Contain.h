#pragma once

#include "lime/utils/Contain.h"

namespace flixel::system {
using lime::utils::contain;
using lime::utils::forgetFailures;
}  // namespace flixel::system
