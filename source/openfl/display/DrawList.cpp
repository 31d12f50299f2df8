/*
 * Copies draw calls into flat arrays and replays them later through a renderer. Each call becomes
 * a Piece, which refers by index to a Style and, for triangles, to a Mesh, whose spans select
 * parts of the shared number, index and tint arrays. Pieces keep the order of the calls, and
 * render() sets up the paint again only when the style index changes. clear() empties the list but
 * keeps the arrays' memory for the next recording.
 */
#include "openfl/display/DrawList.h"

#include "openfl/display/FingerprintCanvas.h"
#include "openfl/display/ScreenCanvas.h"
#include "openfl/geom/ColorTransform.h"
#include "openfl/geom/Matrix.h"

namespace openfl::display {

namespace {

renderer::Matrix toFloats(const geom::Matrix& m) {
  return {static_cast<float>(m.a), static_cast<float>(m.b),  static_cast<float>(m.c),
          static_cast<float>(m.d), static_cast<float>(m.tx), static_cast<float>(m.ty)};
}

renderer::ColorTransform toFloats(const geom::ColorTransform* c) {
  if (!c) return {};
  return {{static_cast<float>(c->redMultiplier), static_cast<float>(c->greenMultiplier),
           static_cast<float>(c->blueMultiplier), static_cast<float>(c->alphaMultiplier)},
          {static_cast<float>(c->redOffset), static_cast<float>(c->greenOffset), static_cast<float>(c->blueOffset),
           static_cast<float>(c->alphaOffset)}};
}

renderer::Rect toFloats(double x, double y, double width, double height) {
  return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(width), static_cast<float>(height)};
}

}  // namespace

void DrawList::clear() {
  // Releases the objects of the styles in use. The Style entries themselves stay in the vector,
  // and styleCount_ tells how many of them are valid.
  for (int i = 0; i < styleCount_; ++i) {
    Style& style = styles_[i];
    style.bitmap = nullptr;
    style.shader = nullptr;
    style.state.program = nullptr;
    style.state.inputs.clear();
  }
  styleCount_ = 0;
  pieces_.clear();
  meshes_.clear();
  numbers_.clear();
  indices_.clear();
  tints_.clear();
}

int DrawList::styleFor(const Paint& paint) {
  // Only the last style is compared, because the drawing order must be kept: paints A, A, B, A get
  // the styles 0, 0, 1, 2. With a shader, equal paints aren't enough, since its uniforms may have
  // changed.
  if (styleCount_ > 0 && styles_[styleCount_ - 1].paint == paint && !paint.shader) return styleCount_ - 1;
  if (static_cast<size_t>(styleCount_) == styles_.size()) styles_.emplace_back();
  Style& style = styles_[styleCount_];
  if (paint.shader) {
    paint.shader->capture(style.state);
    // The state was captured into the next free entry. If it equals the last one, styleCount_
    // stays as it is, and the next call overwrites the entry.
    if (styleCount_ > 0 && styles_[styleCount_ - 1].paint == paint && styles_[styleCount_ - 1].state == style.state)
      return styleCount_ - 1;
  }
  style.paint = paint;
  style.bitmap = paint.bitmap;
  style.shader = paint.shader;
  return styleCount_++;
}

void DrawList::drawQuad(const Paint& paint, const geom::Matrix& matrix, double x, double y, double width, double height,
                        const geom::ColorTransform* colors) {
  const int style = styleFor(paint);
  Piece& piece = pieces_.emplace_back();  // filled in place: copying a new Piece is slow (failed store forwarding)
  piece.matrix = toFloats(matrix);
  piece.source = toFloats(x, y, width, height);
  piece.colors = toFloats(colors);
  piece.style = style;
  piece.mesh = -1;
}

void DrawList::fillRect(const geom::Matrix& matrix, double x, double y, double width, double height, uint32_t color,
                        int blend) {
  renderer::Matrix at = toFloats(matrix);
  // A quad starts at 0, 0 before its matrix is applied, so the rectangle's position is moved into
  // the translation.
  at.tx = static_cast<float>(matrix.pointX(x, y));
  at.ty = static_cast<float>(matrix.pointY(x, y));
  // The colour becomes the multiplier of a white quad: 0x80FF0000 gives red 1, green 0, blue 0 and
  // alpha 128 / 255, about 0.5.
  const auto part = [&](int shift) { return static_cast<float>(color >> shift & 255) / 255; };
  pieces_.push_back({at,
                     toFloats(0, 0, width, height),
                     {{part(16), part(8), part(0), part(24)}, {0, 0, 0, 0}},
                     styleFor({.blend = blend}),
                     -1});
}

void DrawList::drawTriangles(const Paint& paint, const geom::Matrix& matrix, std::span<const float> points,
                             std::span<const float> coordinates, std::span<const int> indices,
                             std::span<const uint32_t> tints, const geom::ColorTransform* colors) {
  // Appends the items to a shared array and returns their place as an offset, because a pointer
  // would dangle when the array grows. For a first mesh with four points, the points take numbers
  // 0 to 7 and the coordinates 8 to 15.
  const auto keep = [](auto& all, auto items) {
    const size_t start = all.size();
    all.insert(all.end(), items.begin(), items.end());
    return Span{start, items.size()};
  };
  const int mesh = static_cast<int>(meshes_.size());
  meshes_.push_back(
      {keep(numbers_, points), keep(numbers_, coordinates), keep(indices_, indices), keep(tints_, tints)});
  pieces_.push_back({toFloats(matrix), {}, toFloats(colors), styleFor(paint), mesh});
}

void DrawList::render(renderer::Renderer& renderer, const RenderTransform& at) {
  const auto [a, b, c, d, tx, ty] = matrixOf(at);
  const renderer::ColorTransform outer = colorsOf(at);
  const auto isOne = [](const renderer::Color& color, float value) {
    return color.r == value && color.g == value && color.b == value && color.a == value;
  };
  const bool tinted = !isOne(outer.multiplier, 1) || !isOne(outer.offset, 0);
  // Applies the outer colours after the piece's own. A multiplier of 0.5 and an offset of 0.2
  // under an outer 0.5 and 0.1 give a multiplier of 0.25 and an offset of 0.2 * 0.5 + 0.1 = 0.2.
  const auto combine = [&](float renderer::Color::* part, renderer::ColorTransform& colors) {
    colors.offset.*part = colors.offset.*part * (outer.multiplier.*part) + outer.offset.*part;
    colors.multiplier.*part *= outer.multiplier.*part;
  };

  int current = -1;
  bool visible = true;
  renderer::Paint paint;
  for (const Piece& piece : pieces_) {
    if (piece.style != current) {
      const Style& style = styles_[current = piece.style];
      paint.texture = style.bitmap ? style.bitmap->texture() : nullptr;
      // Pieces whose bitmap has no texture are skipped, but pieces without a bitmap are drawn as
      // white shapes.
      visible = paint.texture || !style.bitmap;
      // A sprite's own shader, with its recorded uniforms, takes precedence over the one passed in
      // "at".
      paint.program = style.shader ? style.state.apply() : at.shader ? at.shader->prepareProgram() : nullptr;
      paint.blend = static_cast<renderer::BlendMode>(style.paint.blend);
      paint.smooth = style.paint.smooth;
      paint.repeat = style.paint.repeat;
    }
    if (!visible) continue;
    const renderer::Matrix& m = piece.matrix;
    // The piece's matrix is applied first, then the outer one: a piece at x = 5 under a scale of 2
    // and a shift of 10 lands at 20.
    const renderer::Matrix matrix{a * m.a + c * m.b, b * m.a + d * m.b,        a * m.c + c * m.d,
                                  b * m.c + d * m.d, a * m.tx + c * m.ty + tx, b * m.tx + d * m.ty + ty};
    renderer::ColorTransform colors = piece.colors;
    if (tinted) {
      for (const auto part : {&renderer::Color::r, &renderer::Color::g, &renderer::Color::b, &renderer::Color::a})
        combine(part, colors);
    }
    if (piece.mesh < 0) {
      renderer.drawQuad(paint, matrix, piece.source, colors);
      continue;
    }
    const auto part = [](const auto& all, const Span& span) { return std::span(all).subspan(span.start, span.count); };
    const Mesh& mesh = meshes_[piece.mesh];
    renderer.drawTriangles(paint, matrix,
                           {part(numbers_, mesh.points), part(numbers_, mesh.coordinates), part(indices_, mesh.indices),
                            part(tints_, mesh.tints)},
                           colors);
  }
}

void DrawList::describe(FingerprintCanvas& to) const {
  // The fields of a style are added one by one, because its pointers say nothing about the pixels
  // behind them. The arrays below hold plain numbers, so their bytes can be added as they are.
  for (int i = 0; i < styleCount_; ++i) {
    const Style& style = styles_[i];
    to.addBitmap(style.bitmap);
    if (style.shader) to.addShader(style.state);
    to.add(style.paint.blend);
    to.add(style.paint.smooth);
    to.add(style.paint.repeat);
  }
  to.add(pieces_.data(), pieces_.size());
  to.add(meshes_.data(), meshes_.size());
  to.add(numbers_.data(), numbers_.size());
  to.add(indices_.data(), indices_.size());
  to.add(tints_.data(), tints_.size());
}

}  // namespace openfl::display
