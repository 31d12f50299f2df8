/*
 * Turns mouse input into motion of a sprite. FlxMouseControl calls mousePressed() and
 * mouseReleased(), which set isPressed and isDragged; update() then acts on these flags, first
 * with the drag, then with the spring, and last with the ordinary motion of FlxSprite. The enable
 * methods store settings and register the sprite with the plugin. Clicks and drags share one pixel
 * test, so the later call decides its settings.
 */
#include "flixel/addons/display/FlxExtendedSprite.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/addons/plugin/FlxMouseControl.h"
#include "flixel/input/mouse/FlxMouse.h"

namespace flixel::addons::display {

using plugin::FlxMouseControl;

void FlxMouseSpring::construct(const Ref<FlxExtendedSprite>& newSprite, bool retain, double newTension,
                               double newFriction, double newGravity) {
  sprite = newSprite;
  retainVelocity = retain;
  tension = newTension;
  friction = newFriction;
  gravity = newGravity;
}

void FlxMouseSpring::update(double elapsed) {
  // Scaling by the elapsed time keeps the pull about equal at different frame rates: with friction
  // 0.95, a frame of 1/30 s has 2 steps and keeps 0.95 * 0.95 = 0.9025 of the speed.
  const double steps = elapsed * 60, slowed = std::pow(friction, steps);
  // With tension 0.1 and the mouse 100 pixels away, a sprite at rest gets (0 + 100 * 0.1) * 0.95 =
  // 9.5 pixels per step.
  vx_ = (vx_ + (FlxG::mouse->x - sprite->x - sprite->springX) * tension * steps) * slowed;
  vy_ = (vy_ + ((FlxG::mouse->y - sprite->y - sprite->springY) * tension + gravity) * steps) * slowed;
  sprite->x += vx_ * steps;
  sprite->y += vy_ * steps;
}

void FlxMouseSpring::reset() {
  // The spring counts in pixels per 1/60 s but "velocity" in pixels per second, so 9.5 becomes
  // 570.
  if (retainVelocity) sprite->velocity->set(vx_ * 60, vy_ * 60);
  vx_ = vy_ = 0;
}

void FlxExtendedSprite::destroy() {
  FlxMouseControl::removeFromStack(this);
  mousePressedCallback = mouseReleasedCallback = mouseStartDragCallback = mouseStopDragCallback = nullptr;
  // The spring refers back to this sprite, so dropping it here also ends that cycle.
  mouseSpring = nullptr;
  boundsRect_ = nullptr;
  boundsSprite_ = nullptr;
  FlxSprite::destroy();
}

void FlxExtendedSprite::enableMouseClicks(bool onRelease, bool pixelPerfect, int alphaThreshold) {
  clickable = true;
  clickOnRelease_ = onRelease;
  pixelPerfect_ = pixelPerfect;
  alphaThreshold_ = alphaThreshold;
  clicks = 0;
  FlxMouseControl::addToStack(this);
}

void FlxExtendedSprite::disableMouseClicks() {
  clickable = false;
  // Dragging and the spring need the plugin too, so the sprite stays registered while either is
  // enabled.
  if (!draggable && !hasMouseSpring) FlxMouseControl::removeFromStack(this);
}

void FlxExtendedSprite::enableMouseDrag(bool lockCenter, bool pixelPerfect, int alphaThreshold,
                                        const Ref<FlxRect>& boundsRect, const Ref<FlxSprite>& boundsSprite) {
  draggable = true;
  lockCenter_ = lockCenter;
  pixelPerfect_ = pixelPerfect;
  alphaThreshold_ = alphaThreshold;
  boundsRect_ = boundsRect;
  boundsSprite_ = boundsSprite;
  FlxMouseControl::addToStack(this);
}

void FlxExtendedSprite::disableMouseDrag() {
  // Ends a running drag first, so that the snap on release and the stop callback still happen.
  if (isDragged) stopDrag();
  draggable = false;
  if (!clickable && !hasMouseSpring) FlxMouseControl::removeFromStack(this);
}

void FlxExtendedSprite::setDragLock(bool allowHorizontal, bool allowVertical) {
  acrossAllowed_ = allowHorizontal;
  downAllowed_ = allowVertical;
}

void FlxExtendedSprite::enableMouseThrow(double xFactor, double yFactor) {
  throwable = true;
  throwX_ = xFactor;
  throwY_ = yFactor;
  // A sprite that can already be dragged keeps its drag settings and bounds.
  if (!draggable) enableMouseDrag();
}

void FlxExtendedSprite::enableMouseSnap(double snapX, double snapY, bool onDrag, bool onRelease) {
  snapX_ = snapX;
  snapY_ = snapY;
  snapOnDrag_ = onDrag;
  snapOnRelease_ = onRelease;
}

void FlxExtendedSprite::disableMouseSnap() { snapOnDrag_ = snapOnRelease_ = false; }

Ref<FlxMouseSpring> FlxExtendedSprite::enableMouseSpring(bool onPressed, bool retainVelocity, double tension,
                                                         double friction, double gravity) {
  hasMouseSpring = true;
  springOnPressed_ = onPressed;
  // The spring is attached to the middle of the sprite as it is now; a later change of size
  // doesn't move this point.
  springX = width / 2;
  springY = height / 2;
  FlxMouseControl::addToStack(this);
  return mouseSpring = make<FlxMouseSpring>(Ref<FlxExtendedSprite>(this), retainVelocity, tension, friction, gravity);
}

void FlxExtendedSprite::disableMouseSpring() {
  hasMouseSpring = false;
  mouseSpring = nullptr;
}

void FlxExtendedSprite::setGravity(double gravityX, double gravityY, double frictionX, double frictionY,
                                   double maxVelocityX, double maxVelocityY) {
  acceleration->set(gravityX, gravityY);
  drag->set(frictionX, frictionY);
  maxVelocity->set(maxVelocityX, maxVelocityY);
}

double FlxExtendedSprite::get_mouseX() { return FlxG::mouse->x - x; }
double FlxExtendedSprite::get_mouseY() { return FlxG::mouse->y - y; }

bool FlxExtendedSprite::get_mouseOver() { return FlxG::mouse && FlxG::mouse->overlaps(Ref<FlxBasic>(this)); }

bool FlxExtendedSprite::hit() {
  if (!exists || !visible || !get_mouseOver()) return false;
  // The costlier pixel test runs only after the rectangle test has passed.
  return !pixelPerfect_ || pixelsOverlapPoint(FlxG::mouse->getWorldPosition(), alphaThreshold_);
}

void FlxExtendedSprite::mousePressed() {
  isPressed = true;
  if (clickable && !clickOnRelease_) ++clicks;
  if (mousePressedCallback) mousePressedCallback(Ref<FlxExtendedSprite>(this), get_mouseX(), get_mouseY());
  // Tested after the callback, which may have disabled dragging or released the sprite.
  if (draggable && isPressed) startDrag();
}

void FlxExtendedSprite::mouseReleased() {
  // Without a preceding press, a release counts no click and throws nothing.
  if (!isPressed) return;
  isPressed = false;
  if (isDragged) stopDrag();
  if (mouseSpring) mouseSpring->reset();
  if (clickable && clickOnRelease_ && get_mouseOver()) ++clicks;
  // Comes after the spring's reset, so for a throwable sprite the throw replaces the velocity that
  // the spring left.
  if (throwable) velocity->set(FlxMouseControl::speedX * throwX_, FlxMouseControl::speedY * throwY_);
  if (mouseReleasedCallback) mouseReleasedCallback(Ref<FlxExtendedSprite>(this), get_mouseX(), get_mouseY());
}

void FlxExtendedSprite::startDrag() {
  isDragged = true;
  // Remembers where the sprite was grabbed, so that it doesn't jump: grabbed at mouse x 130 with
  // the sprite at 100, this is 30, and a mouse at 150 puts the sprite at 120.
  dragX_ = lockCenter_ ? width / 2 : get_mouseX();
  dragY_ = lockCenter_ ? height / 2 : get_mouseY();
  if (mouseStartDragCallback) mouseStartDragCallback(Ref<FlxExtendedSprite>(this), get_mouseX(), get_mouseY());
}

void FlxExtendedSprite::stopDrag() {
  isDragged = false;
  if (snapOnRelease_) snap();
  if (mouseStopDragCallback) mouseStopDragCallback(Ref<FlxExtendedSprite>(this), get_mouseX(), get_mouseY());
}

void FlxExtendedSprite::snap() {
  // Rounds down to the grid: with a step of 16, 37 becomes 32 and -5 becomes -16. A step of 0 or
  // less leaves the axis alone and avoids a division by zero.
  if (snapX_ > 0) x = std::floor(x / snapX_) * snapX_;
  if (snapY_ > 0) y = std::floor(y / snapY_) * snapY_;
}

void FlxExtendedSprite::dragToMouse() {
  // Otherwise speed left from before would move the sprite away from the mouse in
  // FlxSprite::update.
  velocity->set();
  if (acrossAllowed_) x = FlxG::mouse->x - dragX_;
  if (downAllowed_) y = FlxG::mouse->y - dragY_;
  // The rectangle is rebuilt on each call, so the bounds follow a moving sprite.
  if (boundsSprite_ && boundsSprite_->scrollFactor)
    boundsRect_ = make<FlxRect>(boundsSprite_->x, boundsSprite_->y, boundsSprite_->width, boundsSprite_->height);
  if (boundsRect_) {
    // With bounds from 0 to 200 and a width of 50, x stays within 0 to 150. The lower limit is
    // applied last, so a sprite wider than the bounds lines up with their left edge.
    x = std::max<double>(boundsRect_->x, std::min<double>(x, boundsRect_->get_right() - width));
    y = std::max<double>(boundsRect_->y, std::min<double>(y, boundsRect_->get_bottom() - height));
  }
  if (snapOnDrag_) snap();
}

void FlxExtendedSprite::update(double elapsed) {
  if (isDragged) dragToMouse();
  if (mouseSpring && (isPressed || !springOnPressed_)) mouseSpring->update(elapsed);
  FlxSprite::update(elapsed);
}

}  // namespace flixel::addons::display
