#include "flixel/effects/particles/FlxEmitter.h"

#include <cmath>
#include <numbers>

#include "flixel/FlxG.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/util/FlxColor.h"

namespace flixel::effects::particles {

using util::FlxColor;

void FlxParticle::reset(double x, double y) {
  FlxSprite::reset(x, y);
  age = percent = 0;
}

void FlxParticle::update(double elapsed) {
  age += elapsed;
  if (lifespan > 0) {
    if (age >= lifespan) return kill();
    percent = age / lifespan;
    const auto both = [&](const Ref<FlxPointRange>& range, Lazy<FlxBasePoint>& point) {
      if (!range->active) return;
      const Ref<FlxBasePoint> from = range->start, to = range->end;  // "point" may call a script that replaces them
      if (from->x != to->x) point->x = from->x + (to->x - from->x) * percent;
      if (from->y != to->y) point->y = from->y + (to->y - from->y) * percent;
    };
    both(velocityRange, velocity);
    both(accelerationRange, acceleration);
    both(dragRange, drag);
    both(scaleRange, scale);
    if (angularVelocityRange->active) angularVelocity = angularVelocityRange->at(percent);
    if (elasticityRange->active) elasticity = elasticityRange->at(percent);
    if (alphaRange->active) alpha = alphaRange->at(percent);
    if (colorRange->active)
      color = FlxColor::interpolate(static_cast<int>(colorRange->start), static_cast<int>(colorRange->end), percent);
    if (autoUpdateHitbox) updateHitbox();
  }
  FlxSprite::update(elapsed);
}

void FlxEmitter::construct(double newX, double newY, int size) {
  FlxTypedGroup::construct(size);
  x = newX;
  y = newY;
}

Ref<FlxParticle> FlxEmitter::newParticle() {
  Ref<FlxParticle> particle;
  if (particleClass) particle = particleClass->create(nullptr, 0).to<Ref<FlxParticle>>();
  if (!particle) particle = make<FlxParticle>();
  particle->exists = false;
  add(particle);
  return particle;
}

static void checkQuantity(int quantity) {
  constexpr int most = 100000;
  if (quantity > most) throwValue("No emitter has room for "_s + Value(quantity).toString() + " particles"_s);
}

Ref<FlxEmitter> FlxEmitter::fill(int quantity, const Function& loadGraphic) {
  checkQuantity(quantity);
  maxSize = quantity;
  loadGraphic_ = loadGraphic;
  for (int i = 0; i < quantity; ++i) loadGraphic(newParticle());
  return this;
}

Ref<FlxEmitter> FlxEmitter::loadParticles(const Value& graphics, int quantity, int, bool multiple, bool) {
  return fill(quantity, [graphics, multiple](Ref<FlxParticle> particle) {
    particle->loadGraphic(graphics, multiple);
    if (multiple && particle->numFrames > 0)
      particle->animation->frameIndex = FlxG::random->int_(0, particle->numFrames - 1);
  });
}

Ref<FlxEmitter> FlxEmitter::makeParticles(int particleWidth, int particleHeight, int particleColor, int quantity) {
  return fill(quantity,
              [=](Ref<FlxParticle> particle) { particle->makeGraphic(particleWidth, particleHeight, particleColor); });
}

Ref<FlxEmitter> FlxEmitter::start(bool explode, double newFrequency, int quantity) {
  if (explode) checkQuantity(quantity);
  exists = visible = true;
  frequency = newFrequency;
  quantity_ = quantity;
  timer_ = 0;
  emitting = !explode;
  if (explode)
    for (int i = 0, count = quantity > 0 ? quantity : length; i < count; ++i) emitParticle();
  return this;
}

static double between(const Ref<FlxBounds>& bounds) { return FlxG::random->float_(bounds->min, bounds->max); }

// Sets the range to a random start and end value, and returns the start value.
static double drawn(const Ref<FlxRangeBounds>& bounds, const Ref<FlxRange>& range) {
  const double from = between(bounds->start);
  range->set(from, bounds->end->active ? between(bounds->end) : from);
  return from;
}

static void scatter(const Ref<util::helpers::FlxPointBounds>& bounds, const Ref<FlxBasePoint>& point) {
  point->set(FlxG::random->float_(bounds->min->x, bounds->max->x),
             FlxG::random->float_(bounds->min->y, bounds->max->y));
}

Ref<FlxParticle> FlxEmitter::emitParticle() {
  Ref<FlxParticle> particle = recycle(particleClass ? particleClass : classOf<FlxParticle>()).as<FlxParticle>();
  if (!particle) return nullptr;
  FlxParticle& p = *particle;
  if (loadGraphic_ && !p.frames) loadGraphic_(particle);  // the particle is new: it replaces a destroyed one
  p.reset(0, 0);
  p.lifespan = between(lifespan);
  p.blend = blend;
  p.autoUpdateHitbox = autoUpdateHitbox;
  p.immovable = immovable;
  p.allowCollisions = allowCollisions;
  const auto both = [](const Ref<FlxPointRangeBounds>& bounds, const Ref<FlxPointRange>& range,
                       const Ref<FlxBasePoint>& point) {
    scatter(bounds->start, range->start);
    bounds->end->active ? scatter(bounds->end, range->end) : (void)range->end->copyFrom(range->start);
    point->copyFrom(range->start);
  };
  if (launchMode == FlxEmitterMode::CIRCLE) {
    double radians = between(launchAngle) * std::numbers::pi / 180, fast = between(speed->start);
    double last = speed->end->active ? between(speed->end) : fast;
    p.velocityRange->start->set(std::cos(radians) * fast, std::sin(radians) * fast);
    p.velocityRange->end->set(std::cos(radians) * last, std::sin(radians) * last);
    p.velocity->copyFrom(p.velocityRange->start);
  } else {
    both(velocity, p.velocityRange, p.velocity);
  }
  both(acceleration, p.accelerationRange, p.acceleration);
  both(drag, p.dragRange, p.drag);
  both(scale, p.scaleRange, p.scale);
  if (keepScaleRatio) {
    for (const Ref<FlxBasePoint>& one : {p.scaleRange->start, p.scaleRange->end, Ref<FlxBasePoint>(p.scale)})
      one->y = one->x;
  }
  p.angle = between(angle->start);
  p.angularVelocity = drawn(angularVelocity, p.angularVelocityRange);
  p.angularAcceleration = between(angularAcceleration->start);
  p.angularDrag = between(angularDrag->start);
  p.elasticity = drawn(elasticity, p.elasticityRange);
  p.alpha = drawn(alpha, p.alphaRange);
  // Interpolates each channel, because a number between two packed colours is usually an unrelated colour.
  auto tint = [](const Ref<FlxBounds>& range) {
    return FlxColor::interpolate(static_cast<int>(range->min), static_cast<int>(range->max), FlxG::random->float_());
  };
  const int first = tint(color->start);
  p.colorRange->set(first, color->end->active ? tint(color->end) : first);
  p.color = first;
  p.updateHitbox();
  p.setPosition(FlxG::random->float_(x, x + width) - p.width / 2, FlxG::random->float_(y, y + height) - p.height / 2);
  p.onEmit();
  return particle;
}

void FlxEmitter::update(double elapsed) {
  if (emitting) {
    timer_ += elapsed;
    // After a long frame, limits the number of new particles to the size of the group. Reads the size before the loop,
    // because emitting a particle may enlarge the group.
    for (int i = 0, most = length; timer_ >= frequency && emitting && i <= most; ++i) {
      timer_ = frequency > 0 ? timer_ - frequency : -1e-9;
      emitParticle();
      if (quantity_ > 0 && --quantity_ == 0) emitting = false;
    }
    timer_ = std::fmin(timer_, frequency);
  }
  FlxTypedGroup::update(elapsed);
}

void FlxEmitter::kill() {
  emitting = false;
  FlxTypedGroup::kill();
}

void FlxEmitter::focusOn(const Ref<FlxObject>& object) {
  setPosition(object->x + object->width / 2 - width / 2, object->y + object->height / 2 - height / 2);
}

void FlxEmitter::setPosition(double newX, double newY) {
  x = newX;
  y = newY;
}

void FlxEmitter::setSize(double newWidth, double newHeight) {
  width = newWidth;
  height = newHeight;
}

}  // namespace flixel::effects::particles
