/*
 * Runs a target's current frame through a chain of effects and draws the result as this sprite's
 * own frame. In draw(), each active effect gets the bitmap that the one before it returned, and
 * the effects' offsets are added up to place the final bitmap. FlxTrailEffect is one such effect:
 * update() records positions of the effect sprite, and apply() draws older copies behind the
 * current bitmap.
 */
#include "flixel/addons/effects/chainable/FlxEffectSprite.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/graphics/frames/FlxImageFrame.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/ColorTransform.h"
#include "openfl/geom/Matrix.h"

namespace flixel::addons::effects::chainable {

void FlxEffectSprite::construct(const Ref<FlxSprite>& newTarget, const Array<Ref<IFlxEffect>>& newEffects) {
  target = newTarget;
  // draw() shows nothing while the list is null, so a missing list becomes an empty one and the
  // target is drawn unchanged.
  effects = newEffects ? newEffects : Array<Ref<IFlxEffect>>::make();
  // The target's position is only the starting point: this sprite doesn't follow it later.
  FlxSprite::construct(target ? target->x.value : 0, target ? target->y.value : 0);
}

void FlxEffectSprite::destroy() {
  // The effects are destroyed along with the sprite, while the target is merely released.
  if (effects)
    for (Ref<IFlxEffect> effect : effects)
      if (effect) effect->destroy();
  effects = nullptr;
  target = nullptr;
  FlxSprite::destroy();
}

void FlxEffectSprite::update(double elapsed) {
  FlxSprite::update(elapsed);
  if (!effectsEnabled || !effects) return;
  for (Ref<IFlxEffect> effect : effects)
    if (effect && effect->active) effect->update(elapsed);
}

// Draws the target's frame with the effects. Effects may enlarge the bitmap, but this sprite's size and origin still
// refer to the target's frame.
void FlxEffectSprite::draw() {
  if (alpha == 0 || !target || !effects) return;
  target->get_pixels();  // updates the bitmap of a FlxText, which is drawn lazily
  if (!target->frame) return;
  Ref<BitmapData> picture = target->frame->paint();
  double left = 0, top = 0;
  for (Ref<IFlxEffect> effect : effects) {
    if (!effectsEnabled || !effect || !effect->active) continue;
    picture = effect->apply(picture);
    // Margins to the left and above are negative offsets. An outline of 2 followed by a glitch of
    // 5 gives -7.
    left += effect->offset->x;
    top += effect->offset->y;
  }
  Ref<graphics::frames::FlxImageFrame> whole =
      FlxGraphic::fromBitmapData(picture, false, "effects", false)->get_imageFrame();
  whole->frame->sourceSize->set(target->frameWidth, target->frameHeight);
  whole->frame->offset->set(left, top);
  // Setting "frames" resets the hit box and the origin, which other code may have changed: restore both, unless the
  // target's size has changed.
  const bool same = frameWidth == target->frameWidth && frameHeight == target->frameHeight;
  // Must be read before "frames" is set, which overwrites them.
  const double keptWidth = width, keptHeight = height, originX = origin->x, originY = origin->y;
  frames = whole;
  if (same) {
    width = keptWidth;
    height = keptHeight;
    origin->set(originX, originY);
  }
  FlxSprite::draw();
}

void FlxTrailEffect::construct(const Ref<FlxEffectSprite>& newTarget, int newLength, double newAlpha, int newDelay) {
  target = newTarget;
  length = newLength;
  alpha = newAlpha;
  framesDelay = newDelay;
}

void FlxTrailEffect::destroy() {
  target = nullptr;
  places_.clear();
}

void FlxTrailEffect::update(double) {
  if (!target || ++counter_ < framesDelay) return;
  counter_ = 0;
  places_.insert(places_.begin(), {target->x, target->y});
  // With a length of 0, the place just added is removed again, and apply() returns the bitmap
  // unchanged.
  if (static_cast<int>(places_.size()) > std::max(length, 0)) places_.pop_back();
}

Ref<BitmapData> FlxTrailEffect::apply(const Ref<BitmapData>& bitmapData) {
  if (!target || places_.empty()) return bitmapData;
  // The bitmap must be large enough for all copies.
  double left = 0, top = 0, right = 0, bottom = 0;
  // Starting from 0 keeps the current bitmap itself inside the bounds. If the target moved from
  // 100 to 130, left is -30: the new bitmap is 30 wider, the old copy is drawn at 0 and the
  // current one at 30.
  for (const Place& place : places_) {
    left = std::min(left, place.x - target->x);
    top = std::min(top, place.y - target->y);
    right = std::max(right, place.x - target->x);
    bottom = std::max(bottom, place.y - target->y);
  }
  // Limits the margin on each side, so that a jump over a long distance doesn't demand a huge
  // bitmap. Copies farther away are cut off.
  constexpr double most = 2048;
  left = std::floor(std::max(left, -most));
  top = std::floor(std::max(top, -most));
  offset->set(left, top);
  auto all = make<BitmapData>(bitmapData->width + static_cast<int>(std::ceil(std::min(right, most)) - left),
                              bitmapData->height + static_cast<int>(std::ceil(std::min(bottom, most)) - top), true, 0);
  // Goes from the oldest to the newest, so that newer copies cover older ones. With an alpha of
  // 0.6, the newest copy has 0.6, the next 0.36.
  for (size_t i = places_.size(); i > 0; --i)
    all->draw(
        bitmapData.get(),
        make<openfl::geom::Matrix>(1, 0, 0, 1, places_[i - 1].x - target->x - left, places_[i - 1].y - target->y - top),
        make<openfl::geom::ColorTransform>(1, 1, 1, std::pow(alpha, i)));
  all->draw(bitmapData.get(), make<openfl::geom::Matrix>(1, 0, 0, 1, -left, -top));
  return all;
}

}  // namespace flixel::addons::effects::chainable
