#pragma once

#include "flixel/effects/particles/FlxEmitter.h"

namespace flixel::effects::particles {

// An emitter under its other name, for those whose particles are of a class of their own: see particleClass.
class FlxTypedEmitter : public FlxEmitter {
 public:
  void construct(double x = 0, double y = 0, int size = 0) { FlxEmitter::construct(x, y, size); }
};

}  // namespace flixel::effects::particles
