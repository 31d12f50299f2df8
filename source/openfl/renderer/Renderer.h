// Batching renderer, through which everything in 2D is drawn. Its draw methods don't draw at once: they append
// transformed vertices to the current batch. The batch is sent to OpenGL as a single draw call when the next object
// can't join it, because it has another texture, program, blend mode, target or clipping. The order is never changed,
// because later objects must cover earlier ones.
//
// Plain sprites, which only multiply colours by 0..1, use a small vertex format and the shortest possible shader. The
// first sprite that needs more converts its batch to the wide format, which supports everything.
//
// The renderer owns all OpenGL state and caches it, to set only what changes. Other GL code must call flush() before it
// runs and invalidate() afterwards.
//
// Without a graphics context (tools, tests), all methods may be called and draw nothing. Only one renderer can be
// started at a time, on the thread that has the context.
#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "openfl/renderer/Blend.h"
#include "openfl/renderer/Geometry.h"
#include "openfl/renderer/Program.h"
#include "openfl/renderer/Texture.h"

namespace openfl::renderer {

// How to draw. Consecutive objects with equal values are drawn in one call.
struct Paint {
  const Texture* texture = nullptr;  // null: white, for filled shapes
  Program* program = nullptr;        // null: the built-in one
  BlendMode blend = BlendMode::normal;
  bool smooth = false;
  bool repeat = false;
};

struct Triangles {
  std::span<const float> points;          // x, y for each vertex
  std::span<const float> coordinates;     // u, v for each vertex, 0..1 over the texture; may be empty
  std::span<const int> indices;           // three for each triangle
  std::span<const std::uint32_t> colors;  // 0xAARRGGBB for each vertex; may be empty
};

class Renderer {
 public:
  Renderer();
  Renderer(const Renderer&) = delete;
  Renderer& operator=(const Renderer&) = delete;
  ~Renderer();

  // The renderer that was started on this thread, or null.
  static Renderer* current();

  // Uses the GL context that is current on this thread. False if there is none, or if it doesn't support OpenGL 3.3.
  bool start();
  // Frees all GPU resources. Must be called while the context still exists.
  void stop();
  // Number of times that a renderer was started. OpenGL objects of an earlier generation no longer exist.
  static int contextGeneration();

  // Begins a frame for a window of this size. Resets clipping and render targets.
  void beginFrame(int width, int height);
  // Draws the last batch. The window then swaps the buffers.
  void endFrame();

  // Draws the area "source" of the texture, in pixels. The area's top left corner is at 0, 0 before the matrix is
  // applied. With paint.repeat, the area may be larger than the texture.
  void drawQuad(const Paint& paint, const Matrix& matrix, const Rect& source, const ColorTransform& colors = {});
  // Fills a rectangle.
  void drawRect(const Matrix& matrix, const Rect& rect, const Color& color, BlendMode blend = BlendMode::normal);
  // Skips triangles with invalid indices.
  void drawTriangles(const Paint& paint, const Matrix& matrix, const Triangles& triangles,
                     const ColorTransform& colors = {});

  // Clips drawing to this area, in pixels of the target, intersected with the areas that were pushed before.
  void pushScissor(const Rect& area);
  void popScissor();

  // Draws to a texture until popTarget(). Clipping of the outer target doesn't apply. The texture can't be drawn to
  // itself: such calls are ignored.
  void pushTarget(Texture& texture);
  void popTarget();
  int targetWidth() const;
  int targetHeight() const;

  // Fills the target, within the clipping.
  void clear(const Color& color);

  // Reads pixels of the current target: RGBA, premultiplied alpha, top row first. False if the area isn't inside the
  // target.
  bool readPixels(int x, int y, int width, int height, std::uint8_t* rgba);

  void flush();
  // Discards the cached GL state and sets all of it again.
  void invalidate();

  // Draw calls since beginFrame().
  int drawCalls() const;
  int frames() const;

 private:
  friend class Texture;
  friend class Program;
  // Draws the current batch if it uses the texture or program.
  void flushIfUsed(const Texture& texture);
  void flushIfUsed(const Program& program);
  void forget(const Texture& texture);
  void textureBindingChanged();
  unsigned samplerFor(bool smooth, bool repeat) const;
  template <class Draw>
  void drawOverBackdrop(const Paint& paint, const Matrix& matrix, const Rect& bounds, Draw draw);

  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace openfl::renderer
