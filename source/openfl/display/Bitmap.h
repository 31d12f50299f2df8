/*
 * Declares the display object that places a shared BitmapData in the display list and answers for
 * its drawing, bounds and hit area.
 */
#pragma once

#include "openfl/display/BitmapData.h"
#include "openfl/display/DisplayObject.h"

namespace openfl::display {

// Displays a BitmapData. Several Bitmap objects may display the same BitmapData.
class Bitmap : public DisplayObject {
 public:
  // May be null; then nothing is drawn, measured or hit.
  Ref<BitmapData> bitmapData;
  bool smoothing = false;
  Null<int> pixelSnapping;

  void construct(const Ref<BitmapData>& bitmapData = nullptr, Null<int> pixelSnapping = {}, bool smoothing = false);
  HIDDEN void render(Canvas& canvas, const RenderTransform& at) override;
  HIDDEN void measure(Box& box, const RenderTransform& at) override;
  HIDDEN bool covers(const RenderTransform& at, double px, double py) override;
  // True also for a bitmap whose pixels aren't readable in memory.
  HIDDEN bool needsGpu() override;
};

}  // namespace openfl::display
