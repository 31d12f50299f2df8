// Sprite with a limited lifespan, created by an emitter.
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/util/helpers/FlxRangeBounds.h"

namespace flixel::effects::particles {

using util::helpers::FlxPointRange;
using util::helpers::FlxRange;

class FlxParticle : public FlxSprite {
 public:
  using Self = FlxParticle;
  double lifespan = 0;  // in seconds; 0: unlimited
  double age = 0;
  double percent = 0;  // share of the lifespan that has passed, 0 to 1
  bool autoUpdateHitbox = false;

  // Properties that change during the lifespan, from a start to an end value. The emitter sets them.
  Ref<FlxPointRange> velocityRange = make<FlxPointRange>(), scaleRange = make<FlxPointRange>(),
                     accelerationRange = make<FlxPointRange>(), dragRange = make<FlxPointRange>();
  Ref<FlxRange> angularVelocityRange = make<FlxRange>(), alphaRange = make<FlxRange>(), colorRange = make<FlxRange>(),
                elasticityRange = make<FlxRange>();

  virtual void onEmit() {}  // called when the emitter has set all properties
  void update(double elapsed) override;
  void reset(double x, double y) override;
};

}  // namespace flixel::effects::particles
