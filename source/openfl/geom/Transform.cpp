/*
 * Translates between a display object's own state and the Matrix, ColorTransform and Rectangle
 * objects that callers see. The getters build their results from the object at each call, and the
 * setters hand the values on to it, so no copy is kept here that could become stale.
 */
#include "openfl/geom/Transform.h"

#include "openfl/display/Stage.h"

namespace openfl::geom {

static Ref<Matrix> asMatrix(const display::RenderTransform& at) {
  return make<Matrix>(at.a, at.b, at.c, at.d, at.tx, at.ty);
}

Ref<Matrix> Transform::get_matrix() {
  const Ref<Matrix> own = asMatrix(object_->transformIn({}));
  own->tx = object_->x;  // without the offset of the object's scrollRect, which isn't part of its position
  own->ty = object_->y;
  return own;
}

Ref<Matrix> Transform::set_matrix(const Ref<Matrix>& value) {
  // Null leaves the object's transform unchanged.
  if (value) object_->setMatrix(*value);
  return value;
}

Ref<ColorTransform> Transform::get_colorTransform() {
  // An object without colours of its own gets a default ColorTransform. Alpha is filled in
  // afterwards, because the object's alpha field is what counts, whatever the cloned colours hold.
  Ref<ColorTransform> own = object_->colors() ? object_->colors()->clone() : make<ColorTransform>();
  own->alphaMultiplier = object_->alpha;
  return own;
}

Ref<ColorTransform> Transform::set_colorTransform(const Ref<ColorTransform>& value) {
  if (value) object_->setColors(*value);
  return value;
}

Ref<Matrix> Transform::get_concatenatedMatrix() { return asMatrix(object_->transformOnStage()); }

Ref<ColorTransform> Transform::get_concatenatedColorTransform() {
  const display::RenderTransform at = object_->transformOnStage();
  return make<ColorTransform>(at.red, at.green, at.blue, at.alpha, at.redOffset, at.greenOffset, at.blueOffset,
                              at.alphaOffset);
}

Ref<Rectangle> Transform::get_pixelBounds() { return object_->getBounds(object_->get_stage()); }

}  // namespace openfl::geom
