/*
 * Turns a touch or the mouse into the tilt and angle of a stick on the screen. In each frame
 * update() asks holder() for the pointer, works out the thumb's offset from the centre, moves the
 * thumb and then calls the callbacks. held_ and before_ carry the state of this frame and the last
 * one, and their difference marks a press or a release.
 */
#include "flixel/ui/FlxAnalog.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/input/touch/FlxTouchManager.h"
#include "flixel/util/FlxSpriteUtil.h"

namespace flixel::ui {

using input::FlxPointer;
using input::touch::FlxTouch;

void FlxAnalog::construct(double x, double y, double radius, double ease) {
  FlxTypedSpriteGroup::construct();
  radius_ = std::clamp(radius > 0 ? radius : 50.0, 4.0, 1000.0);
  ease_ = std::clamp(ease, 0.0, 1.0);
  auto disc = [](double size, int color) {
    auto sprite = make<FlxSprite>();
    sprite->makeGraphic(static_cast<int>(size * 2), static_cast<int>(size * 2), 0, true);
    util::FlxSpriteUtil::drawCircle(sprite, size, size, size - 1, color, {{"thickness", 2}, {"color", -1}});
    sprite->setPosition(-size, -size);
    return sprite;
  };
  add(base = disc(radius_, 0x60404858));
  add(thumb = disc(radius_ / 2, 0xc08090b0));
  setPosition(x, y);
  scrollFactor->set();
  moves = false;
}

void FlxAnalog::destroy() {
  onDown = onPressed = onUp = nullptr;
  thumb = base = nullptr;
  pointer_ = nullptr;
  FlxTypedSpriteGroup::destroy();
}

Ref<FlxPointer> FlxAnalog::holder() {
  auto within = [this](const Ref<FlxPointer>& pointer) {
    Ref<FlxBasePoint> at = pointer->getScreenPosition(get_camera());
    const bool inside = std::hypot(at->x - x, at->y - y) <= radius_;
    at->put();
    return inside;
  };
  // A pointer keeps the stick until it is released, even when it leaves the circle; the radius
  // matters only for a new press.
  if (pointer_) {
    Ref<FlxTouch> touch = pointer_.as<FlxTouch>();
    return (touch ? touch->get_pressed() : FlxG::mouse->get_pressed()) ? pointer_ : nullptr;
  }
  if (FlxG::touches)
    for (Ref<FlxTouch> touch : FlxG::touches->list)
      if (touch->get_justPressed() && within(touch)) return touch;
  if (FlxG::mouse && FlxG::mouse->get_justPressed() && within(FlxG::mouse)) return FlxG::mouse;
  return nullptr;
}

void FlxAnalog::update(double elapsed) {
  before_ = held_;
  pointer_ = holder();
  held_ = static_cast<bool>(pointer_);
  if (held_) {
    Ref<FlxBasePoint> at = pointer_->getScreenPosition(get_camera());
    const double dx = at->x - x, dy = at->y - y, distance = std::hypot(dx, dy);
    at->put();
    amount = std::min(distance / radius_, 1.0);
    // At the exact centre there is no direction, so the last angle stays.
    if (distance > 0) angle_ = std::atan2(dy, dx) * 180 / M_PI;
    // Beyond the radius the offset is shortened to the rim: with a radius of 50 and the pointer at
    // (60, 80) from the centre, the distance is 100, the thumb goes to (30, 40) and amount is 1.
    thumbX_ = distance > radius_ ? dx * radius_ / distance : dx;
    thumbY_ = distance > radius_ ? dy * radius_ / distance : dy;
  } else {
    amount = 0;
    thumbX_ *= 1 - ease_;
    thumbY_ *= 1 - ease_;
  }
  thumb->setPosition(x + thumbX_ - thumb->width / 2, y + thumbY_ - thumb->height / 2);
  if (get_justPressed() && onDown) onDown();
  if (held_ && onPressed) onPressed();
  if (get_justReleased() && onUp) onUp();
  FlxTypedSpriteGroup::update(elapsed);
}

}  // namespace flixel::ui
