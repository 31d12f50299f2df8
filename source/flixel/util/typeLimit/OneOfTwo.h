// Values of one type or another. Scripts don't check types: mods only import the names, to annotate variables.
#pragma once

#include "runtime/runtime.h"

namespace flixel::util::typeLimit {

struct OneOfTwo : Abstract {};
struct OneOfThree : Abstract {};
struct OneOfFour : Abstract {};

}  // namespace flixel::util::typeLimit
