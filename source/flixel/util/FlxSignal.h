// Aliases of FlxTypedSignal, by which mods create signals.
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
