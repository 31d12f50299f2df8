// What display objects draw themselves on: the screen, a picture on the graphics card, or plain pixels
// in memory (pictures drawn into each other, programs without a graphics context). Objects don't know
// which; they hand over pictures and triangles together with their place and colours.
#pragma once

#include <cstdint>
#include <span>

#include "runtime/runtime.h"

namespace openfl::display {

class BitmapData;
class DisplayObject;
class DrawList;
class Shader;

// The state a display object is drawn in, its parents' included.
struct RenderTransform {
  // x' = a x + c y + tx, y' = b x + d y + ty, in pixels of the canvas.
  double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
  // Times these, then plus those (-255..255), on colours that aren't multiplied by alpha.
  double red = 1, green = 1, blue = 1, alpha = 1;
  double redOffset = 0, greenOffset = 0, blueOffset = 0, alphaOffset = 0;
  int blend = 10;  // BlendMode.NORMAL
  Shader* shader = nullptr;

  double x(double px, double py) const { return a * px + c * py + tx; }
  double y(double px, double py) const { return b * px + d * py + ty; }
  // Back from the canvas; false when the object is as thin as a line.
  bool local(double px, double py, double& lx, double& ly) const;
  // The place that undoes this one; the identity where that can't be. Without colours.
  RenderTransform inverse() const;
  // The place of something that stands at "inner" within this one. Colours and blending stay.
  RenderTransform at(double ia, double ib, double ic, double id, double itx, double ity) const;
};

// A box on the canvas; empty until something is added.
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
  float u, v;  // 0..1 over the picture
};

class Canvas {
 public:
  virtual ~Canvas() = default;

  // A part of the picture, as large as it is there, with its top left corner at 0, 0.
  virtual void drawBitmap(const RenderTransform& at, BitmapData* bitmap, double x, double y, double width,
                          double height, bool smooth) = 0;
  // Three indices a triangle; colour is ARGB. Without a picture they are plain colour.
  virtual void drawTriangles(const RenderTransform& at, std::span<const Vertex> corners, std::span<const int> indices,
                             uint32_t color, BitmapData* bitmap = nullptr, bool smooth = true, bool repeat = false) = 0;
  // What a game's camera has gathered.
  virtual void drawList(const RenderTransform& at, DrawList& list) = 0;

  // Through a picture in between, with the object's mask and filters. False when this canvas can't.
  virtual bool drawAsOne(DisplayObject&, const RenderTransform&) { return false; }

  // Nothing gets outside of this rectangle (in the placement's coordinates; turned ones clip to what
  // surrounds them), nor outside those pushed before.
  virtual void pushClip(const RenderTransform& at, double x, double y, double width, double height) = 0;
  virtual void popClip() = 0;

  // Whether what is drawn stays, so that it is worth an effort.
  virtual bool lasting() const { return false; }
};

}  // namespace openfl::display
