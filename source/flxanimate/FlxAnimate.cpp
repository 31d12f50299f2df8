/*
 * Draws the current frame of an atlas animation by descending through its nested symbols. draw()
 * takes the symbol and the frame number from the controller and prepares the mirroring, walk()
 * combines transforms and colours on the way down, and drawLimb() adds the sprite's and the
 * camera's transform to each picture. The matrices and colours used on the way are static objects
 * shared by all sprites, so their contents are valid just for the limb being drawn.
 */
#include "flxanimate/FlxAnimate.h"

#include <cmath>

#include "flixel/FlxCamera.h"

namespace flxanimate {

using flixel::graphics::frames::FlxFrameType;
using flixel::math::FlxRect;
using Transform = FlxSymbol::Transform;

void FlxAnimate::construct(double x, double y, const String& path) {
  FlxSkewedSprite::construct(x, y);
  if (path) loadAtlas(path);
}

// If the atlas can't be opened, "anim" becomes null, which draw() takes as nothing to draw, and
// "animation" keeps its controller. After a success both fields refer to the same controller.
void FlxAnimate::loadAtlas(const String& path) {
  atlas_ = Atlas::open(path);
  anim = atlas_ ? make<FlxAnim>(atlas_) : nullptr;
  if (anim) animation = anim;
}

void FlxAnimate::destroy() {
  FlxSkewedSprite::destroy();
  anim = nullptr;
  atlas_ = nullptr;
  _pivot = nullptr;
}

void FlxAnimate::draw() {
  if (!anim || alpha == 0) return;
  // Keeps the atlas referenced during the whole walk, even if a script calls destroy(), which
  // clears atlas_.
  Ref<Atlas> held = atlas_;
  Ref<FlxSymbol> symbol = anim->curSymbol;
  if (!symbol) return;
  // Flipping and a negative scale both mirror the figure about its middle, so together they cancel out. But only a
  // negative scale also reverses frameOffset.
  Transform figure;
  // Mirrors about the middle: x becomes 2 * middleX - x. With middleX 50, a point at 20 moves to
  // 80 and the middle stays where it is.
  if (flipX) figure.a = -1, figure.tx = 2 * atlas_->middleX;
  if (flipY) figure.d = -1, figure.ty = 2 * atlas_->middleY;
  const flixel::FlxBasePoint &size = scale.peek(), &pivot = origin.peek();
  // The scale mirrors about the origin, so the figure is shifted first to make the middle the
  // effective axis. With middleX 50, pivot 10 and scale -1, a point at 20 is shifted to -60 and
  // then mirrored to 80, the same place as with flipX.
  if (size.x < 0) figure.tx -= 2 * (atlas_->middleX - pivot.x);
  if (size.y < 0) figure.ty -= 2 * (atlas_->middleY - pivot.y);
  walk(*symbol, anim->frameIndex, figure, colorTransform.isShared() ? nullptr : colorTransform.get(), 0);
}

void FlxAnimate::walk(const FlxSymbol& symbol, int frame, const Transform& outer, ColorTransform* colors, int depth) {
  static const Ref<FlxMatrix> place = make<FlxMatrix>();
  static std::vector<Ref<ColorTransform>> mixed;  // combined colours, one object for each nesting depth
  for (const auto& layer : symbol.layers) {
    const FlxSymbol::Keyframe* key = FlxSymbol::at(layer, frame);
    if (!key) continue;
    for (const auto& element : key->elements) {
      const Transform t = element.transform * outer;
      if (element.picture) {
        place->setTo(t.a, t.b, t.c, t.d, t.tx, t.ty);
        drawLimb(element.picture, place, colors);
        if (!anim) return;  // a script has destroyed the sprite
        continue;
      }
      ColorTransform* inner = colors;
      // Each depth needs its own object, because the colours of the outer symbol are still needed
      // for its remaining elements after a nested one was drawn. An element without a colour
      // passes on the outer colours unchanged.
      if (element.color) {
        while (static_cast<int>(mixed.size()) <= depth) mixed.push_back(make<ColorTransform>());
        inner = mixed[depth].get();
        if (colors)
          inner->copyFrom(colors);
        else
          inner->reset();
        inner->concat(element.color);
      }
      walk(*element.symbol, element.frameOfSymbol(frame, key->begin), t, inner, depth + 1);
      if (!anim) return;
    }
  }
}

void FlxAnimate::drawLimb(FlxFrame* limb, FlxMatrix* matrix, ColorTransform* transform) {
  if (alpha == 0 || !limb || limb->type == FlxFrameType::EMPTY) return;
  // Either value makes the limb invisible: an offset of -255 takes even a fully opaque pixel down
  // to 0.
  if (transform && (transform->alphaMultiplier == 0 || transform->alphaOffset == -255)) return;
  const Array<Ref<FlxCamera>> targets = get_cameras();
  for (int i = 0; targets && i < targets.length(); ++i) {
    Ref<FlxCamera> camera = targets[i];
    if (!camera || !camera->visible || !camera->exists) continue;
    // The matrix is rebuilt for each camera, from the inside out: the picture's own matrix, its
    // place in the figure, then the sprite and the camera.
    limb->prepareMatrix(limbMatrix);
    limbMatrix->concat(matrix);
    appendTransform(limbMatrix, camera);
    if (limb == _pivot.get()) {
      // Cancels the zoom but keeps the position. At zoom 2 the scale is 0.35, which the camera
      // enlarges to 0.7 again.
      limbMatrix->a = limbMatrix->d = 0.7 / camera->zoom;
      limbMatrix->b = limbMatrix->c = 0;
    }
    if (!limbOnScreen(limb, limbMatrix, camera)) continue;
    camera->drawPixels(limb, nullptr, limbMatrix, transform, blend, antialiasing,
                       shaderEnabled ? shader.value.get() : nullptr);
  }
}

bool FlxAnimate::limbOnScreen(FlxFrame* limb, FlxMatrix* matrix, FlxCamera* camera) {
  static const Ref<FlxRect> seen = make<FlxRect>();
  const FlxMatrix& m = *matrix;
  // These are the transformed edges of the picture. A negative one extends to the left or upwards,
  // so it moves the start of the bounding box: a picture 100 wide, turned by 180 degrees, has ax =
  // -100, and its box begins at tx - 100.
  const double ax = m.a * limb->frame->width, bx = m.b * limb->frame->width, cy = m.c * limb->frame->height,
               dy = m.d * limb->frame->height;
  seen->set(m.tx + std::min(ax, 0.0) + std::min(cy, 0.0), m.ty + std::min(bx, 0.0) + std::min(dy, 0.0),
            std::abs(ax) + std::abs(cy), std::abs(bx) + std::abs(dy));
  return camera->containsRect(seen);
}

}  // namespace flxanimate
