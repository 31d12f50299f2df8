#pragma once

#include "flixel/effects/particles/FlxEmitter.h"

namespace flixel::effects::particles {

// Alias of FlxEmitter, for mods whose particles have a class of their own (particleClass).
class FlxTypedEmitter : public FlxEmitter {
 public:
  void construct(double x = 0, double y = 0, int size = 0) { FlxEmitter::construct(x, y, size); }
};

}  // namespace flixel::effects::particles
