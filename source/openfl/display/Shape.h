/*
 * A display object whose drawing, measuring and hit test all come from one Graphics, which is
 * created together with the object, so the methods use it without a null check.
 */
#pragma once

#include "openfl/display/DisplayObject.h"
#include "openfl/display/Graphics.h"

namespace openfl::display {

class Shape : public DisplayObject {
 public:
  Ref<Graphics> graphics = make<Graphics>();

  HIDDEN void render(Canvas& canvas, const RenderTransform& at) override { graphics->render(canvas, at); }
  HIDDEN void measure(Box& box, const RenderTransform& at) override { graphics->measure(box, at); }
  HIDDEN bool covers(const RenderTransform& at, double px, double py) override { return graphics->covers(at, px, py); }
};

}  // namespace openfl::display
