// Kinds of objects (FlxBasic::flixelType), to recognise groups and tilemaps quickly.
#pragma once

#include "runtime/runtime.h"

namespace flixel {

struct FlxType : Abstract {
  static constexpr int NONE = 0;
  static constexpr int OBJECT = 1;
  static constexpr int GROUP = 2;
  static constexpr int TILEMAP = 3;
  static constexpr int SPRITEGROUP = 4;
};

}  // namespace flixel
