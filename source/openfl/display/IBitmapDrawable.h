#pragma once

#include "runtime/Annotations.h"

namespace openfl::display {

class Canvas;
struct RenderTransform;

// What BitmapData.draw takes: pictures and display objects.
class IBitmapDrawable {
 public:
  virtual ~IBitmapDrawable() = default;
  // Draws the content; "at" is its place and colours.
  HIDDEN virtual void render(Canvas& canvas, const RenderTransform& at) = 0;
  // Whether only the graphics card can draw this.
  HIDDEN virtual bool needsGpu() = 0;
};

}  // namespace openfl::display
