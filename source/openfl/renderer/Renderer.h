// The one way to the screen. Drawing calls don't draw: they append corners, already moved to their place
// and packed small, to the current batch. A batch goes out as a single draw call when something comes
// that can't join it: another texture, program, blend mode, target or clipping. Sorting is left to the
// caller, since order is what a 2D picture is made of.
//
// Plain sprites (colours that only darken) use a small corner format and the shortest possible shader.
// The first sprite that needs more turns its batch to the wide format, which says everything.
//
// The renderer owns all OpenGL state and remembers it, to set only what changes. Foreign GL code must be
// fenced: `flush()` before it, `invalidate()` after it.
//
// Without a context (tools, tests) every call is harmless. One renderer lives at a time, on the thread
// that has the context.
#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "openfl/renderer/Blend.h"
#include "openfl/renderer/Geometry.h"
#include "openfl/renderer/Program.h"
#include "openfl/renderer/Texture.h"

namespace openfl::renderer {

/// How to draw. Neighbours that are equal in all of this become one draw call.
struct Paint {
  const Texture* texture = nullptr;  // null: plain white, for solid shapes
  Program* program = nullptr;        // null: the built-in one
  BlendMode blend = BlendMode::normal;
  bool smooth = false;
  bool repeat = false;
};

struct Triangles {
  std::span<const float> points;          // x, y for each corner
  std::span<const float> coordinates;     // u, v for each corner, 0..1 over the texture
  std::span<const int> indices;           // three for each triangle
  std::span<const std::uint32_t> colors;  // 0xAARRGGBB for each corner, or none
};

class Renderer {
 public:
  Renderer();
  Renderer(const Renderer&) = delete;
  Renderer& operator=(const Renderer&) = delete;
  ~Renderer();

  /// The started renderer of this thread, or null.
  static Renderer* current();

  /// Takes over the GL context that is current on this thread. False when there is none.
  bool start();
  /// Gives everything back; call it while the context still exists.
  void stop();
  /// Counts the starts in this program: what was made for an older one is lost.
  static int contextGeneration();

  /// Starts a frame on a window of this size: no clipping, no targets but the window.
  void beginFrame(int width, int height);
  /// Sends what is left. Swapping buffers is the window's business.
  void endFrame();

  /// Draws `source` (pixels of the texture; may leave it when `paint.repeat`) as a rectangle of the same
  /// size with its top left corner at 0, 0, moved by `matrix`.
  void drawQuad(const Paint& paint, const Matrix& matrix, const Rect& source, const ColorTransform& colors = {});
  /// A solid rectangle.
  void drawRect(const Matrix& matrix, const Rect& rect, const Color& color, BlendMode blend = BlendMode::normal);
  /// Triangles with indices that point outside are left out.
  void drawTriangles(const Paint& paint, const Matrix& matrix, const Triangles& triangles,
                     const ColorTransform& colors = {});

  /// Clipping, in pixels of the target; each one also stays within those before it.
  void pushScissor(const Rect& area);
  void popScissor();

  /// Draws into a texture until `popTarget`. Clipping starts afresh inside. The texture can't be drawn
  /// into itself: such draws are dropped.
  void pushTarget(Texture& texture);
  void popTarget();
  int targetWidth() const;
  int targetHeight() const;

  /// Fills the target, within the clipping.
  void clear(const Color& color);

  /// Reads pixels of the current target: RGBA, premultiplied, first row on top. False when the area
  /// isn't inside the target.
  bool readPixels(int x, int y, int width, int height, std::uint8_t* rgba);

  void flush();
  /// Forgets all that is known about the GL state and sets it anew.
  void invalidate();

  /// Draw calls since `beginFrame`.
  int drawCalls() const;
  int frames() const;

 private:
  friend class Texture;
  friend class Program;
  // Sends the waiting batch if it uses this one.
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
