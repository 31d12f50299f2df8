#pragma once

#include "runtime/Annotations.h"

namespace openfl::display {

class Canvas;
struct RenderTransform;

// Source for BitmapData::draw: a bitmap or a display object.
class IBitmapDrawable {
 public:
  virtual ~IBitmapDrawable() = default;
  // Draws the content with the transform and colours of "at".
  HIDDEN virtual void render(Canvas& canvas, const RenderTransform& at) = 0;
  // Whether only the GPU can draw this object.
  HIDDEN virtual bool needsGpu() = 0;
};

}  // namespace openfl::display
