// Abstract types that share their name with a class. Scripts import their companion classes ("NAME_HSC").
#pragma once

#include "runtime/Annotations.h"

namespace flixel::util {

// Has no constants, because FlxTypedSignal itself is a class.
struct SCRIPT_NAME("FlxTypedSignal") AnySignal : Abstract {};

}  // namespace flixel::util
