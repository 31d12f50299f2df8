// Types that scripts import under names that classes here have, too.
#pragma once

#include "runtime/Annotations.h"

namespace flixel::util {

// Has no constants; the class of that name does the work.
struct SCRIPT_NAME("FlxTypedSignal") AnySignal : Abstract {};

}  // namespace flixel::util
