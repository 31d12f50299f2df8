// Union types. Scripts don't check types: mods only use the names for type annotations.
#pragma once

#include "runtime/runtime.h"

namespace flixel::util::typeLimit {

struct OneOfTwo : Abstract {};
struct OneOfThree : Abstract {};
struct OneOfFour : Abstract {};

}  // namespace flixel::util::typeLimit
