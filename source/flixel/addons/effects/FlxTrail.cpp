/*
 * Records where a target sprite was and shows a row of faint copies there. increaseLength()
 * creates the copies, hidden at first. update() puts a new record at the front of recent_ every
 * few frames, and show() applies record i to member i, so the copies stay in place in the group
 * while the records move along them.
 */
#include "flixel/addons/effects/FlxTrail.h"

namespace flixel::addons::effects {

void FlxTrail::construct(const Ref<FlxSprite>& newTarget, const Value& graphic, int length, int newDelay, double alpha,
                         double diff) {
  FlxTypedSpriteGroup::construct();
  target = newTarget;
  delay = newDelay;
  graphic_ = graphic;
  transparency_ = alpha;
  difference_ = diff;
  // Comes after the assignments above, because the copies take their graphic and opacity from
  // those fields.
  increaseLength(length);
  solid = false;
}

void FlxTrail::destroy() {
  target = nullptr;
  recent_.clear();
  FlxTypedSpriteGroup::destroy();
}

void FlxTrail::increaseLength(int amount) {
  length_ += std::clamp(amount, 0, 1000);  // limited, because each copy is a sprite, which costs memory
  for (int missing = length_ - length; missing > 0 && !group->isFull(); --missing) {
    Ref<FlxSprite> copy = make<FlxSprite>();
    if (!graphic_.isNull())
      copy->loadGraphic(graphic_);
    else if (target)
      copy->loadGraphicFromSprite(target);
    copy->exists = false;
    copy->active = false;
    copy->alpha = transparency_;
    // Kept between calls, so copies added later continue the fading: 0.4, 0.35, 0.3 and so on.
    transparency_ -= difference_;
    copy->solid = false;
    add(copy);
  }
}

void FlxTrail::changeGraphic(const Value& image) {
  graphic_ = image;
  for (const Ref<FlxSprite>& copy : members) copy->loadGraphic(image);
}

void FlxTrail::changeValuesEnabled(bool angle, bool x, bool y, bool scale) {
  rotationsEnabled = angle;
  xEnabled = x;
  yEnabled = y;
  scalesEnabled = scale;
}

void FlxTrail::resetTrail() {
  // The copies stay hidden until update() has recorded new positions for them.
  recent_.clear();
  for (const Ref<FlxSprite>& copy : members) copy->exists = false;
}

void FlxTrail::update(double elapsed) {
  FlxTypedSpriteGroup::update(elapsed);
  // The counter advances only while there is a target. With a delay of 3, every third update makes
  // a record.
  if (!target || !target->scale || ++counter_ < delay) return;
  counter_ = 0;
  FlxSprite& of = *target;
  recent_.insert(recent_.begin(), {of.x - of.offset->x, of.y - of.offset->y, of.angle, of.scale->x, of.scale->y,
                                   of.frame, of.flipX, of.flipY});
  // One record is added at a time, so dropping the oldest is enough to keep to the length.
  if (static_cast<int>(recent_.size()) > length_) recent_.pop_back();
  for (size_t i = 0; i < recent_.size(); ++i) show(members[static_cast<int>(i)], recent_[i]);
}

void FlxTrail::show(const Ref<FlxSprite>& copy, const Moment& moment) {
  copy->exists = true;
  copy->cameras = target->cameras;
  copy->origin->copyFrom(target->origin);
  copy->scrollFactor->copyFrom(target->scrollFactor);
  if (xEnabled) copy->x = moment.x;
  if (yEnabled) copy->y = moment.y;
  if (rotationsEnabled) copy->angle = moment.angle;
  if (scalesEnabled) copy->scale->set(moment.scaleX, moment.scaleY);
  // A graphic of its own must not be replaced by the target's frames.
  if (framesEnabled && graphic_.isNull()) {
    copy->frame = moment.frame;
    copy->flipX = moment.flipX;
    copy->flipY = moment.flipY;
  }
}

}  // namespace flixel::addons::effects
