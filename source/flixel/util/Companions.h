// Abstract types that share their name with a class. Scripts import their companion classes ("NAME_HSC").
#pragma once

#include "runtime/Annotations.h"

namespace flixel::util {

// Exists for scripts that import "FlxTypedSignal_HSC". Empty, because scripts create signals with the class itself.
struct SCRIPT_NAME("FlxTypedSignal") AnySignal : Abstract {};

}  // namespace flixel::util
