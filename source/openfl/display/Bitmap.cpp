/*
 * Shows a BitmapData at its own size; drawing, measuring and hit testing use the same rectangle,
 * which starts at 0, 0.
 */
#include "openfl/display/Bitmap.h"

namespace openfl::display {

void Bitmap::construct(const Ref<BitmapData>& bitmapData, Null<int> pixelSnapping, bool smoothing) {
  this->bitmapData = bitmapData;
  this->pixelSnapping = pixelSnapping;
  this->smoothing = smoothing;
}

void Bitmap::render(Canvas& canvas, const RenderTransform& at) {
  if (bitmapData) canvas.drawBitmap(at, bitmapData, 0, 0, bitmapData->width, bitmapData->height, smoothing);
}

void Bitmap::measure(Box& box, const RenderTransform& at) {
  if (bitmapData) box.add(at, 0, 0, bitmapData->width, bitmapData->height);
}

bool Bitmap::covers(const RenderTransform& at, double px, double py) {
  double x, y;
  // The right and bottom edges lie outside: with a width of 10, x = 9.9 hits and x = 10 misses.
  return bitmapData && at.local(px, py, x, y) && x >= 0 && y >= 0 && x < bitmapData->width && y < bitmapData->height;
}

bool Bitmap::needsGpu() { return DisplayObject::needsGpu() || (bitmapData && !bitmapData->readable); }

}  // namespace openfl::display
