// Interface through which display objects draw: to the screen, to a texture, or to pixels in memory (for bitmaps that
// are drawn into each other, and for programs without a graphics context). Objects pass bitmaps and triangles, with
// their transform and colours.
#pragma once

#include <cstdint>
#include <span>

#include "runtime/runtime.h"

namespace openfl::display {

class BitmapData;
class DisplayObject;
class DrawList;
class Shader;

// Transform, colours, blend mode and shader for drawing an object, combined with those of its parents.
struct RenderTransform {
  // x' = a x + c y + tx, y' = b x + d y + ty, in pixels of the canvas.
  double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
  // Each channel is multiplied by its factor, then its offset (-255..255) is added. Applies to colours with straight
  // alpha.
  double red = 1, green = 1, blue = 1, alpha = 1;
  double redOffset = 0, greenOffset = 0, blueOffset = 0, alphaOffset = 0;
  int blend = 10;  // BlendMode.NORMAL
  Shader* shader = nullptr;

  double x(double px, double py) const { return a * px + c * py + tx; }
  double y(double px, double py) const { return b * px + d * py + ty; }
  // Converts a point of the canvas to the object's coordinates. False if the matrix has no inverse (a scale is 0).
  bool local(double px, double py, double& lx, double& ly) const;
  // The inverse matrix; if there is none, a matrix that moves all points to (0, 0). The result doesn't change colours.
  RenderTransform inverse() const;
  // Combines this transform with the matrix of a child. Colours and blend mode don't change.
  RenderTransform at(double ia, double ib, double ic, double id, double itx, double ity) const;
};

// Bounding box on the canvas; empty until something is added.
struct Box {
  double left = 1e300, top = 1e300, right = -1e300, bottom = -1e300;

  void add(const RenderTransform& at, double x, double y, double width, double height);
  void add(const Box& other);
  bool isEmpty() const { return left >= right || top >= bottom; }
  double width() const { return right > left ? right - left : 0; }
  double height() const { return bottom > top ? bottom - top : 0; }
};

struct Vertex {
  float x, y;  // in the object's own coordinates
  float u, v;  // texture coordinates, 0..1
};

class Canvas {
 public:
  virtual ~Canvas() = default;

  // Draws a part of the bitmap. The part's top left corner is at 0, 0 before the transform is applied.
  virtual void drawBitmap(const RenderTransform& at, BitmapData* bitmap, double x, double y, double width,
                          double height, bool smooth) = 0;
  // Three indices per triangle. "color" is ARGB: it tints the bitmap, or fills the triangles if there is no bitmap.
  virtual void drawTriangles(const RenderTransform& at, std::span<const Vertex> corners, std::span<const int> indices,
                             uint32_t color, BitmapData* bitmap = nullptr, bool smooth = true, bool repeat = false) = 0;
  // Draws the sprites that a camera of the game has collected.
  virtual void drawList(const RenderTransform& at, DrawList& list) = 0;

  // Draws the object to a texture first, then that texture with the object's mask and filters. False if that isn't
  // possible: then the caller draws the object directly.
  virtual bool drawAsOne(DisplayObject&, const RenderTransform&) { return false; }

  // Clips drawing to this rectangle, intersected with the rectangles that were pushed before. The rectangle is in the
  // coordinates of "at"; if "at" rotates it, its bounding box is used.
  virtual void pushClip(const RenderTransform& at, double x, double y, double width, double height) = 0;
  virtual void popClip() = 0;

  // Whether the result is stored, not drawn again in each frame. Then better quality is worth a longer drawing time.
  virtual bool isKept() const { return false; }
};

}  // namespace openfl::display
