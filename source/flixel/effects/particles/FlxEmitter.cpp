#include "flixel/effects/particles/FlxEmitter.h"

#include <cmath>
#include <numbers>

#include "flixel/FlxG.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/util/FlxColor.h"

namespace flixel::effects::particles {

using util::FlxColor;
using Part = FlxParticle::Part;

void FlxParticle::reset(double x, double y) {
  FlxSprite::reset(x, y);
  age = percent = 0;
  runs_.clear();
}

void FlxParticle::apply(Part part, double value) {
  switch (part) {
    case Part::VelocityX: velocity->x = value; break;
    case Part::VelocityY: velocity->y = value; break;
    case Part::Spin: angularVelocity = value; break;
    case Part::Alpha: alpha = value; break;
    case Part::ScaleX: scale->x = value; break;
    case Part::ScaleY: scale->y = value; break;
    case Part::Color: color = static_cast<int>(value); break;
  }
}

void FlxParticle::run(Part part, double from, double to) {
  apply(part, from);
  if (from != to) runs_.push_back({part, from, to});
}

void FlxParticle::update(double elapsed) {
  age += elapsed;
  if (lifespan > 0) {
    if (age >= lifespan) return kill();
    percent = age / lifespan;
    for (const Run& run : runs_)
      apply(run.part, run.part == Part::Color
                          ? FlxColor::interpolate(static_cast<int>(run.from), static_cast<int>(run.to), percent)
                          : run.from + (run.to - run.from) * percent);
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

Ref<FlxEmitter> FlxEmitter::loadParticles(const Value& graphics, int quantity, int, bool multiple, bool) {
  checkQuantity(quantity);
  maxSize = quantity;
  for (int i = 0; i < quantity; ++i) {
    Ref<FlxParticle> particle = newParticle();
    particle->loadGraphic(graphics, multiple);
    if (multiple && particle->numFrames > 0)
      particle->animation->frameIndex = FlxG::random->int_(0, particle->numFrames - 1);
  }
  return this;
}

Ref<FlxEmitter> FlxEmitter::makeParticles(int particleWidth, int particleHeight, int particleColor, int quantity) {
  checkQuantity(quantity);
  maxSize = quantity;
  for (int i = 0; i < quantity; ++i) newParticle()->makeGraphic(particleWidth, particleHeight, particleColor);
  return this;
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

static void throwPart(FlxParticle& particle, Part part, const Ref<FlxRangeBounds>& range) {
  double from = between(range->start);
  particle.run(part, from, range->end->active ? between(range->end) : from);
}

Ref<FlxParticle> FlxEmitter::emitParticle() {
  Ref<FlxParticle> particle = recycle(particleClass ? particleClass : classOf<FlxParticle>()).as<FlxParticle>();
  if (!particle) return nullptr;
  FlxParticle& p = *particle;
  p.reset(0, 0);
  p.lifespan = between(lifespan);
  p.blend = blend;
  p.autoUpdateHitbox = autoUpdateHitbox;
  if (launchMode == FlxEmitterMode::CIRCLE) {
    double radians = between(launchAngle) * std::numbers::pi / 180, fast = between(speed->start);
    double last = speed->end->active ? between(speed->end) : fast;
    p.run(Part::VelocityX, std::cos(radians) * fast, std::cos(radians) * last);
    p.run(Part::VelocityY, std::sin(radians) * fast, std::sin(radians) * last);
  } else {
    throwPart(p, Part::VelocityX, velocity->x);
    throwPart(p, Part::VelocityY, velocity->y);
  }
  p.angle = between(angle->start);
  throwPart(p, Part::Spin, angularVelocity);
  throwPart(p, Part::Alpha, alpha);
  throwPart(p, Part::ScaleX, scale->x);
  throwPart(p, Part::ScaleY, scale->y);
  if (keepScaleRatio) p.run(Part::ScaleY, p.scale->x, scale->x->end->active ? scale->x->end->min : p.scale->x.value);
  // Channel by channel: halfway between two colours as numbers lies some other colour.
  auto tint = [](const Ref<FlxBounds>& range) {
    return FlxColor::interpolate(static_cast<int>(range->min), static_cast<int>(range->max), FlxG::random->float_());
  };
  int first = tint(color->start);
  p.run(Part::Color, first, color->end->active ? tint(color->end) : first);
  p.acceleration->set(between(acceleration->x->start), between(acceleration->y->start));
  p.drag->set(between(drag->x->start), between(drag->y->start));
  p.updateHitbox();
  p.setPosition(FlxG::random->float_(x, x + width) - p.width / 2, FlxG::random->float_(y, y + height) - p.height / 2);
  p.onEmit();
  return particle;
}

void FlxEmitter::update(double elapsed) {
  if (emitting) {
    timer_ += elapsed;
    // After a long frame no more than there were. (New ones make the group longer.)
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
