// A sprite with a short life, thrown out by an emitter.
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/util/helpers/FlxRangeBounds.h"

namespace flixel::effects::particles {

using util::helpers::FlxPointRange;
using util::helpers::FlxRange;

class FlxParticle : public FlxSprite {
 public:
  using Self = FlxParticle;
  double lifespan = 0;  // in seconds; 0 for ever
  double age = 0;
  double percent = 0;  // of its life, 0 to 1
  bool autoUpdateHitbox = false;

  // What changes while it lives, from its first to its last moment. An emitter sets them when it throws it out.
  Ref<FlxPointRange> velocityRange = make<FlxPointRange>(), scaleRange = make<FlxPointRange>(),
                     accelerationRange = make<FlxPointRange>(), dragRange = make<FlxPointRange>();
  Ref<FlxRange> angularVelocityRange = make<FlxRange>(), alphaRange = make<FlxRange>(), colorRange = make<FlxRange>(),
                elasticityRange = make<FlxRange>();

  virtual void onEmit() {}  // it has just been thrown out
  void update(double elapsed) override;
  void reset(double x, double y) override;
};

}  // namespace flixel::effects::particles
