// Abstract types with the same name as a class. Scripts use an Abstract type through its companion class, "NAME_HSC".
#pragma once

#include "runtime/Annotations.h"

namespace flixel::util {

// Exists for scripts that import "FlxTypedSignal_HSC". Empty, because scripts create signals with the class itself.
struct SCRIPT_NAME("FlxTypedSignal") AnySignal : Abstract {};

}  // namespace flixel::util
