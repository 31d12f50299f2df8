// Particle emitter: sparks, smoke, confetti.
//
//   emitter->makeParticles(4, 4, 0xffffcc00, 200);
//   emitter->lifespan->set(0.5, 1);   emitter->alpha->set(1, 1, 0);   emitter->start(false, 0.01);
#pragma once

#include "flixel/effects/particles/FlxParticle.h"
#include "flixel/group/FlxTypedGroup.h"
#include "flixel/util/helpers/FlxRangeBounds.h"

namespace flixel::effects::particles {

using util::helpers::FlxBounds;
using util::helpers::FlxPointRangeBounds;
using util::helpers::FlxRangeBounds;

struct FlxEmitterMode : Abstract {
  static constexpr int SQUARE = 0;  // the emitter's "velocity" sets the start velocity of particles
  static constexpr int CIRCLE = 1;  // the emitter's "launchAngle" and "speed" set the start velocity of particles
};

class FlxEmitter : public FlxTypedGroup {
 public:
  using Self = FlxEmitter;
  void construct(double x = 0, double y = 0, int size = 0);

  // Particles start at random positions in this rectangle.
  double x = 0, y = 0, width = 0, height = 0;
  bool emitting = false;
  double frequency = 0.1;  // seconds between two particles
  int launchMode = FlxEmitterMode::CIRCLE;
  Class* particleClass = nullptr;
  Null<int> blend;
  bool autoUpdateHitbox = false;
  bool keepScaleRatio = false;
  Ref<FlxBounds> lifespan = make<FlxBounds>(3.0), launchAngle = make<FlxBounds>(-180.0, 180.0);
  Ref<FlxRangeBounds> speed = make<FlxRangeBounds>(0.0, 100.0), alpha = make<FlxRangeBounds>(1.0),
                      angle = make<FlxRangeBounds>(0.0), angularVelocity = make<FlxRangeBounds>(0.0);
  Ref<FlxRangeBounds> color = make<FlxRangeBounds>(16777215.0);  // as a number, 0xRRGGBB
  Ref<FlxPointRangeBounds> velocity = make<FlxPointRangeBounds>(-100.0, -100.0, 100.0, 100.0),
                           scale = make<FlxPointRangeBounds>(1.0), acceleration = make<FlxPointRangeBounds>(0.0),
                           drag = make<FlxPointRangeBounds>(0.0);
  Ref<FlxRangeBounds> angularAcceleration = make<FlxRangeBounds>(0.0), angularDrag = make<FlxRangeBounds>(0.0),
                      elasticity = make<FlxRangeBounds>(0.0);
  // Collision settings of the particles.
  int allowCollisions = util::FlxDirectionFlags::ANY;
  bool immovable = false;
  PROPERTY_ACCESSORS(bool, solid);

  virtual Ref<FlxEmitter> loadParticles(const Value& graphics, int quantity = 50, int bakedRotationAngles = 16,
                                        bool multiple = false, bool autoBuffer = false);
  virtual Ref<FlxEmitter> makeParticles(int width = 2, int height = 2, int color = -1, int quantity = 50);
  // Emits all particles at once ("explode"), or one every "frequency" seconds. With "explode", a quantity of 0 means
  // one particle for each member of the group; otherwise, 0 means no limit.
  virtual Ref<FlxEmitter> start(bool explode = true, double frequency = 0.1, int quantity = 0);
  virtual Ref<FlxParticle> emitParticle();
  virtual void focusOn(const Ref<FlxObject>& object);
  virtual void setPosition(double x = 0, double y = 0);
  virtual void setSize(double width, double height);
  void update(double elapsed) override;
  void kill() override;
  bool get_solid() { return (allowCollisions & util::FlxDirectionFlags::ANY) != 0; }
  bool set_solid(bool value) {
    allowCollisions = value ? util::FlxDirectionFlags::ANY : util::FlxDirectionFlags::NONE;
    return value;
  }

 private:
  Ref<FlxParticle> newParticle();
  Ref<FlxEmitter> fill(int quantity, const Function& loadGraphic);
  Function loadGraphic_;  // loads the graphic of a new particle
  int quantity_ = 0;
  double timer_ = 0;
};

}  // namespace flixel::effects::particles
