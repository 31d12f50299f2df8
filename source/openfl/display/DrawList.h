// Sprites drawn ahead of their turn. Objects of the game draw to several cameras alternately, while
// cameras are put on the screen one after the other; so each camera gathers its own list and hands it
// over when it is its turn:
//
//   list.clear(); list.drawQuad(...); ...                      // while the game draws
//   void FlxCameraView::render(Canvas& canvas, const RenderTransform& at) { canvas.drawList(at, list); }
//
// Pictures and shaders live until the list is cleared, and a shader draws with the values that it had
// when its sprite was added.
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

// How to draw. Neighbours that are equal in all of this are drawn together.
struct Paint {
  BitmapData* bitmap = nullptr;  // null: plain white
  Shader* shader = nullptr;      // null: the usual one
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

  // A part of the picture, as large as it is there, with its top left corner at the matrix's origin.
  void drawQuad(const Paint& paint, const geom::Matrix& matrix, double x, double y, double width, double height,
                const geom::ColorTransform* colors = nullptr);
  // A plain rectangle; ARGB.
  void fillRect(const geom::Matrix& matrix, double x, double y, double width, double height, uint32_t color,
                int blend = 10);
  // Coordinates are two numbers a corner (u, v: 0..1 over the picture); tints, ARGB, one or none.
  void drawTriangles(const Paint& paint, const geom::Matrix& matrix, std::span<const float> points,
                     std::span<const float> coordinates, std::span<const int> indices,
                     std::span<const uint32_t> tints = {}, const geom::ColorTransform* colors = nullptr);

  // Draws everything at this place, in its colours.
  void render(renderer::Renderer& renderer, const RenderTransform& at);
  void describe(FingerprintCanvas& to) const;

 private:
  // What follows is drawn like this.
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
    int mesh;  // -1 for a rectangle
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
  int styleCount_ = 0;  // styles stay behind for the next frame, with their storage
};

}  // namespace openfl::display
