/*
 * Keeps one bitmap as large as the area and draws the group's sprites onto it again and again,
 * fading what is already there. The work happens in draw(), so the delay counts drawn frames, and
 * the bitmap is then shown like that of an ordinary sprite. Between these steps the picture stays
 * as it is.
 */
#include "flixel/addons/effects/FlxTrailArea.h"

#include "flixel/FlxG.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/ColorTransform.h"

namespace flixel::addons::effects {

using openfl::display::BitmapData;

void FlxTrailArea::construct(int x, int y, int wide, int high, double newAlpha, int newDelay, bool simple, bool smooth,
                             Null<int> trailBlendMode) {
  FlxSprite::construct(x, y);
  group = make<FlxTypedGroup>();
  delay = newDelay;
  simpleRender = simple;
  blendMode = trailBlendMode;
  alphaMultiplier = newAlpha;
  antialiasing = smooth;
  // A width or height of 0 or less means that of the game.
  setSize(wide > 0 ? wide : FlxG::width, high > 0 ? high : FlxG::height);
}

void FlxTrailArea::destroy() {
  group = nullptr;  // not destroyed, because the sprites have other owners
  FlxSprite::destroy();
}

void FlxTrailArea::setSize(double newWidth, double newHeight) {
  // The last argument asks for a bitmap of its own, as one shared with other sprites would show
  // the trails there too. The new bitmap is empty, so a change of size erases the trails.
  makeGraphic(std::clamp(static_cast<int>(newWidth), 1, 8192), std::clamp(static_cast<int>(newHeight), 1, 8192), 0,
              true);
}

Ref<FlxSprite> FlxTrailArea::add(const Ref<FlxSprite>& sprite) {
  group->add(sprite);
  return sprite;
}

void FlxTrailArea::resetTrail() {
  Ref<BitmapData> picture = pixels;
  if (picture) picture->fillRect(picture->rect, 0);
}

void FlxTrailArea::draw() {
  Ref<BitmapData> picture = pixels;
  if (picture && ++counter_ >= delay) {
    counter_ = 0;
    // Fading comes before drawing, so the newest pictures keep their full opacity. With 0.8, an
    // alpha of 255 becomes 204, then 163.
    picture->colorTransform(picture->rect, make<openfl::geom::ColorTransform>(
                                               redMultiplier, greenMultiplier, blueMultiplier, alphaMultiplier,
                                               redOffset, greenOffset, blueOffset, alphaOffset));
    for (Ref<FlxBasic> member : group->members) {
      Ref<FlxSprite> sprite = member.as<FlxSprite>();
      if (!sprite || !sprite->exists || !sprite->visible || !sprite->get_pixels() || !sprite->frame) continue;
      // Position within the area: a sprite at 120 with offset 5, in an area at 100, is drawn at
      // 15.
      const double left = sprite->x - x - sprite->offset->x, top = sprite->y - y - sprite->offset->y;
      if (simpleRender) {
        sprite->frame->paint(picture, FlxPoint::weak(left, top), true);
        continue;
      }
      const Null<int> kept = sprite->blend.value;
      // Lent to the sprite for this one stamp and put back below, so its normal drawing isn't
      // affected.
      if (blendMode) sprite->blend.value = blendMode;
      stamp(sprite, static_cast<int>(left), static_cast<int>(top));
      sprite->blend.value = kept;
    }
  }
  FlxSprite::draw();
}

}  // namespace flixel::addons::effects
