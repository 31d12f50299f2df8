/*
 * Draws a sprite's own vector shapes and then its children, and forwards dragging to the stage.
 * Until something asks for the graphics, graphics_ is null, and drawing, measuring and hit tests
 * skip it. In a hit test, a hit area takes the place of the shapes, but the children still count.
 */
#include "openfl/display/Sprite.h"

#include "openfl/display/Stage.h"
#include "openfl/ui/Mouse.h"

namespace openfl::display {

void Sprite::construct() {
  if (!__constructor) return;
  // The hook is cleared before the call, so that a sprite which the hook itself creates doesn't
  // run it again.
  const Function hook = std::exchange(__constructor, nullptr);
  hook(Ref<Sprite>(this));
}

Ref<Graphics> Sprite::get_graphics() {
  if (!graphics_) graphics_ = make<Graphics>();
  return graphics_;
}

void Sprite::startDrag(bool lockCenter, const Ref<geom::Rectangle>& bounds) {
  if (stage_) stage_->startDrag(this, lockCenter, bounds);
}
void Sprite::stopDrag() {
  if (stage_) stage_->stopDrag(this);
}

const String& Sprite::hoverCursor() const {
  return buttonMode && useHandCursor ? ui::MouseCursor::BUTTON : DisplayObjectContainer::hoverCursor();
}

void Sprite::render(Canvas& canvas, const RenderTransform& at) {
  if (graphics_) graphics_->render(canvas, at);
  DisplayObjectContainer::render(canvas, at);
}

void Sprite::measure(Box& box, const RenderTransform& at) {
  if (graphics_) graphics_->measure(box, at);
  DisplayObjectContainer::measure(box, at);
}

bool Sprite::covers(const RenderTransform& at, double px, double py) {
  return coversItself(at, px, py) || DisplayObjectContainer::covers(at, px, py);
}

bool Sprite::coversItself(const RenderTransform& at, double px, double py) {
  // The hit area replaces the sprite's own shapes. It is tested at its own position on the stage.
  if (hitArea && hitArea.get() != this)
    return hitArea->onlyOnce([&] { return hitArea->covers(hitArea->transformOnStage(), px, py); });
  return graphics_ && graphics_->covers(at, px, py);
}

}  // namespace openfl::display
