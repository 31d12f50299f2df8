/*
 * Keeps a tree of sprites together. Each child stores its place, angle, scale and alpha relative
 * to its parent; update() advances these relative values, and updateChildren() derives the
 * absolute ones from them, down the whole tree. Absolute values set directly on a child are
 * therefore overwritten.
 */
#include "flixel/addons/display/FlxNestedSprite.h"

#include <cmath>

#include "runtime/Stack.h"

namespace flixel::addons::display {

void FlxNestedSprite::construct(double x, double y, const Value& simpleGraphic) {
  relativeVelocity.value = relativeAcceleration.value = zero();
  relativeScale.value = one();
  FlxSprite::construct(x, y, simpleGraphic);
}

void FlxNestedSprite::destroy() {
  // The list is detached before the children are destroyed; update() and draw() accept the null
  // that remains.
  if (const auto old = std::exchange(children, nullptr))
    for (Ref<FlxNestedSprite> child : old) child->destroy();
  for (Lazy<FlxBasePoint>* point : {&relativeVelocity, &relativeAcceleration, &relativeScale}) releasePoint(*point);
  FlxSprite::destroy();
}

Ref<FlxNestedSprite> FlxNestedSprite::add(const Ref<FlxNestedSprite>& child) {
  // Null, the sprite itself and a child that is already in the list are not added.
  if (!child || child.get() == this || children.contains(child)) return child;
  children.push(child);
  child->scrollFactor->copyFrom(scrollFactor);
  // The parent places the child from now on, so its own motion is stopped.
  child->velocity->set();
  child->acceleration->set();
  updateChildren();
  return child;
}

Ref<FlxNestedSprite> FlxNestedSprite::remove(const Ref<FlxNestedSprite>& child) {
  return removeAt(children.indexOf(child));
}

Ref<FlxNestedSprite> FlxNestedSprite::removeAt(int index) {
  if (index < 0 || index >= get_count()) return nullptr;
  Ref<FlxNestedSprite> child = children[index];
  children.removeAt(index);
  return child;
}

void FlxNestedSprite::update(double elapsed) {
  checkStack();
  FlxSprite::update(elapsed);
  if (!children) return;
  for (Ref<FlxNestedSprite> child : children) {
    if (!child->active || !child->exists) continue;
    FlxNestedSprite& c = *child;
    // The velocity changes before the position: from rest, an acceleration of 100 over 0.1 s gives
    // a velocity of 10 and a move of 1 pixel.
    c.relativeVelocity->add(c.relativeAcceleration->x * elapsed, c.relativeAcceleration->y * elapsed);
    c.relativeX += c.relativeVelocity->x * elapsed;
    c.relativeY += c.relativeVelocity->y * elapsed;
    c.relativeAngularVelocity += c.relativeAngularAcceleration * elapsed;
    c.relativeAngle += c.relativeAngularVelocity * elapsed;
    child->update(elapsed);
  }
  updateChildren();
}

// Updates the children: their centres are rotated and scaled about this sprite's centre.
void FlxNestedSprite::updateChildren() {
  if (!children || !scale) return;
  checkStack();
  updateTrig();
  const double middleX = x + frameWidth * 0.5 - offset->x, middleY = y + frameHeight * 0.5 - offset->y;
  for (Ref<FlxNestedSprite> child : children) {
    FlxNestedSprite& c = *child;
    // Offset between the two centres, in the parent's unrotated axes. For a parent 100 wide at x 0
    // and a child 20 wide with relativeX 0, it is (20 - 100) / 2 = -40, and the child lands at 50
    // - 40 - 10 = 0. At a parent scale of 2 it is -80 and x is -40, which, scaled about the
    // child's centre, still lines up the left edges.
    const double dx = (c.relativeX + (c.frameWidth - frameWidth) * 0.5) * scale->x;
    const double dy = (c.relativeY + (c.frameHeight - frameHeight) * 0.5) * scale->y;
    c.setPosition(middleX + dx * _cosAngle - dy * _sinAngle - c.frameWidth * 0.5 + c.offset->x,
                  middleY + dx * _sinAngle + dy * _cosAngle - c.frameHeight * 0.5 + c.offset->y);
    c.angle = angle + c.relativeAngle;
    c.scale->set(scale->x * c.relativeScale->x, scale->y * c.relativeScale->y);
    c.alpha = alpha * c.relativeAlpha;
    c.updateChildren();
  }
}

void FlxNestedSprite::draw() {
  // Repeated here so that changes made to this sprite since its update show in the same frame.
  updateChildren();
  FlxSprite::draw();
  if (!children) return;
  for (Ref<FlxNestedSprite> child : children) {
    if (!child->exists || !child->visible) continue;
    child->cameras = cameras.value;
    child->draw();
  }
}

}  // namespace flixel::addons::display
