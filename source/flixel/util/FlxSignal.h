// Aliases of FlxTypedSignal, because mods create signals by these names.
#pragma once

#include "flixel/util/FlxTypedSignal.h"

namespace flixel::util {

class FlxSignal : public FlxTypedSignal {
 public:
  void construct() {}
};

class FlxSignal0 : public FlxTypedSignal {
 public:
  void construct() {}
};

}  // namespace flixel::util
