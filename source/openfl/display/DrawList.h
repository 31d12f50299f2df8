// Recorded draw calls of a game camera. The game draws sprite by sprite, each sprite to all of its cameras, but the
// screen is drawn camera by camera. So each camera records its sprites in a list, which is drawn later:
//
//   list.clear(); list.drawQuad(...); ...                      // while the game draws
//   void FlxCameraView::render(Canvas& canvas, const RenderTransform& at) { canvas.drawList(at, list); }
//
// The list keeps bitmaps and shaders alive until it is cleared. A shader's uniforms are recorded with each sprite, so
// that the next sprite can use the same shader with other values.
#pragma once

#include <span>
#include <vector>

#include "openfl/display/BitmapData.h"
#include "openfl/display/Shader.h"
#include "openfl/renderer/Renderer.h"

namespace openfl::geom {
class ColorTransform;
class Matrix;
}  // namespace openfl::geom

namespace openfl::display {

class FingerprintCanvas;
struct RenderTransform;

// How to draw a sprite. Consecutive sprites with equal values are drawn in one call. render() converts this type to
// renderer::Paint.
struct Paint {
  BitmapData* bitmap = nullptr;  // null: white, for filled shapes
  Shader* shader = nullptr;      // null: the shader in the RenderTransform passed to render(), or the built-in one
  int blend = 10;                // BlendMode.NORMAL
  bool smooth = false;
  bool repeat = false;
  bool operator==(const Paint&) const = default;
};

class DrawList {
 public:
  DrawList() = default;
  DrawList(const DrawList&) = delete;

  void clear();
  bool isEmpty() const { return pieces_.empty(); }

  // Draws a part of the bitmap. The part's top left corner is at 0, 0 before the matrix is applied.
  void drawQuad(const Paint& paint, const geom::Matrix& matrix, double x, double y, double width, double height,
                const geom::ColorTransform* colors = nullptr);
  // Fills a rectangle with an ARGB colour.
  void fillRect(const geom::Matrix& matrix, double x, double y, double width, double height, uint32_t color,
                int blend = 10);
  // Each vertex has a point (x, y), texture coordinates (u, v: 0..1 over the bitmap) and, unless "tints" is empty, an
  // ARGB tint. Three indices per triangle.
  void drawTriangles(const Paint& paint, const geom::Matrix& matrix, std::span<const float> points,
                     std::span<const float> coordinates, std::span<const int> indices,
                     std::span<const uint32_t> tints = {}, const geom::ColorTransform* colors = nullptr);

  // Draws the recorded sprites. "at" is applied to the transform and colours of each sprite.
  void render(renderer::Renderer& renderer, const RenderTransform& at);
  void describe(FingerprintCanvas& to) const;

 private:
  // Draw state shared by consecutive draw calls. "bitmap" and "shader" keep the objects alive that "paint" points to.
  struct Style {
    Paint paint;
    Ref<BitmapData> bitmap;
    Ref<Shader> shader;
    Shader::State state;
  };
  struct Piece {
    renderer::Matrix matrix;
    renderer::Rect source;
    renderer::ColorTransform colors;
    int style;
    int mesh;  // index in meshes_; -1 for a rectangle
  };
  struct Span {
    size_t start, count;
  };
  struct Mesh {
    Span points, coordinates, indices, tints;
  };
  int styleFor(const Paint& paint);

  std::vector<Style> styles_;
  std::vector<Piece> pieces_;
  std::vector<Mesh> meshes_;
  std::vector<float> numbers_;
  std::vector<int> indices_;
  std::vector<uint32_t> tints_;
  int styleCount_ = 0;  // number of styles in use; unused ones are kept, so that the next frame reuses their memory
};

}  // namespace openfl::display
