/*
 * Records vector drawing commands as pieces, and turns these into triangles when they are needed.
 * Points collect in path_ until addPath() hands them to fill() and outline(), which store them
 * with the current styles fill_ and line_. So addPath() must run before a style changes or another
 * shape begins. filled_ is the index of the piece that collects paths with the current fill, or -1
 * if the next path must start a new one. render(), covers() and copyFrom() go through forPieces(),
 * which triangulates each piece and includes the unfinished path.
 */
#include "openfl/display/Graphics.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "openfl/display/BitmapData.h"
#include "openfl/display/Companions.h"
#include "openfl/geom/Matrix.h"
#include "runtime/Heap.h"

namespace openfl::display {

static constexpr double pi = std::numbers::pi;

static bool isFinite(const auto& spot) { return std::isfinite(spot.x) && std::isfinite(spot.y); }

static uint32_t argb(int color, double alpha) {
  // The comparison also turns NaN into 0. An alpha of 0.5 gives 127.5 + 0.5 = 128, so the top byte
  // is 0x80.
  const double a = alpha > 0 ? std::min(alpha, 1.0) : 0;
  return static_cast<uint32_t>(a * 255 + 0.5) << 24 | (static_cast<uint32_t>(color) & 0xFFFFFF);
}

// ---- Styles

void Graphics::startFill(const Ref<BitmapData>& bitmap, Ref<geom::Matrix> matrix, bool repeat, bool smooth) {
  // The open path still belongs to the old fill, so it must be stored before fill_ is replaced.
  addPath();
  fill_ = {};
  fill_.color = 0xFFFFFFFF;
  fill_.bitmap = bitmap;
  fill_.matrix = std::move(matrix);
  fill_.repeat = repeat;
  fill_.smooth = smooth;
  filling_ = true;
  // The next path starts a new piece, because the existing one keeps the old fill.
  filled_ = -1;
}

void Graphics::beginFill(int color, double alpha) {
  startFill(nullptr, nullptr, false, false);
  // The colour is set after startFill(), which resets fill_ to opaque white.
  fill_.color = argb(color, alpha);
}

void Graphics::beginBitmapFill(const Ref<BitmapData>& bitmap, geom::Matrix* matrix, bool repeat, bool smooth) {
  // The matrix is cloned, so that later changes by the caller don't affect the fill. A bitmap fill
  // needs a matrix even if none is given, because triangulate() reads it.
  startFill(bitmap, matrix ? matrix->clone() : make<geom::Matrix>(), repeat, smooth);
  // An empty bitmap switches filling off, since triangulate() divides by the bitmap's width and
  // height.
  filling_ = bitmap && bitmap->width > 0 && bitmap->height > 0;
}

// Draws the gradient into a small bitmap (one row, or a square if it is radial), and uses the bitmap as the fill.
void Graphics::beginGradientFill(int type, const Array<int>& colors, const Array<double>& alphas,
                                 const Array<double>& ratios, geom::Matrix* matrix, Null<int> spreadMethod, Null<int>,
                                 double) {
  // The shortest array decides how many colours are used. If one of them is missing or empty, the
  // fill becomes fully transparent.
  const int count =
      colors ? std::min({colors.length(), alphas ? alphas.length() : 0, ratios ? ratios.length() : 0}) : 0;
  if (count == 0) return beginFill(0, 0);
  const int spread = spreadMethod.value_or(SpreadMethod::PAD);
  const auto colorAt = [&](double where) {  // "where": 0..1 within the gradient; outside, the spread method applies
    // Folds the position back into 0..1: 1.25 gives 1 - |1.25 - 1| = 0.75, and 2 gives 0 again.
    if (spread == SpreadMethod::REFLECT) where = 1 - std::abs(std::fmod(where, 2) - 1);
    if (spread == SpreadMethod::REPEAT) where = where - std::floor(where);
    const double ratio = where * 255;
    // Finds the first stop beyond the position. Before the first stop and after the last, both
    // neighbours are the same stop, so the span is 0 and its colour continues unchanged.
    int next = 0;
    while (next < count && ratios[next] <= ratio) ++next;
    const int after = std::min(next, count - 1), before = std::max(next - 1, 0);
    const double span = ratios[after] - ratios[before];
    const double share = span > 0 ? (ratio - ratios[before]) / span : 0;
    const uint32_t one = argb(colors[before], alphas[before]), two = argb(colors[after], alphas[after]);
    uint32_t color = 0;
    // Mixes the four channels separately, including alpha. Halfway between 0 and 255, a channel
    // becomes 127.5 + 0.5 = 128.
    for (int shift = 0; shift < 32; shift += 8) {
      const double low = one >> shift & 255, high = two >> shift & 255;
      color |= static_cast<uint32_t>(low + (high - low) * share + 0.5) << shift;
    }
    return color;
  };

  constexpr double square = 1638.4;  // gradient matrices map a square of this size to the gradient's box
  constexpr int size = 256;
  const bool radial = type == GradientType::RADIAL;
  // A radial gradient can't be continued by repeating its bitmap, so the bitmap covers a larger area.
  const int reach = spread == SpreadMethod::PAD ? 1 : radial ? 4 : 2;
  // A padded linear gradient takes 256 x 1 pixels, a reflected one 512 x 1, so that it contains
  // the way there and back, and a reflected radial one 1024 x 1024.
  const auto picture = make<BitmapData>(size * reach, radial ? size * reach : 1, true, 0);
  uint32_t* pixel = picture->pixels();
  for (int y = 0; y < picture->height; ++y) {
    for (int x = 0; x < picture->width; ++x) {
      // Adding 0.5 takes the colour at the pixel's centre. In a radial gradient, position 1 lies
      // 128 pixels from the centre of the bitmap.
      const double dx = x + 0.5 - picture->width / 2, dy = y + 0.5 - picture->height / 2;
      *pixel++ = colorAt(radial ? std::hypot(dx, dy) * 2 / size : (x + 0.5) / size);
    }
  }
  const auto place = make<geom::Matrix>();
  const double offset = radial ? -square / 2 * reach : -square / 2;
  // Maps the bitmap to the gradient square: 256 pixels * 6.4 = 1638.4. A linear gradient starts at
  // -819.2; a radial one is centred on 0, 0, so with a reach of 4 it starts at -3276.8.
  place->setTo(square / size, 0, 0, square / size, offset, offset);
  const auto box = make<geom::Matrix>();
  if (matrix)
    box->copyFrom(matrix);
  else
    box->createGradientBox(200, 200);
  place->concat(box);
  startFill(picture, place, !radial && reach > 1, true);
}

void Graphics::endFill() {
  // Stores the open path while filling_ is still set; otherwise it would lose its fill.
  addPath();
  filling_ = false;
}

void Graphics::lineStyle(Null<double> thickness, int color, double alpha, bool, Null<int>, Null<int> caps,
                         Null<int> joints, double miterLimit) {
  addPath();
  // Null and NaN both switch the outline off; NaN is the one value that isn't equal to itself.
  lining_ = thickness && *thickness == *thickness;
  line_ = {};
  line_.thickness = lining_ ? std::clamp(*thickness, 1.0, 255.0) : 0;  // at least 1: callers pass 0 for a hairline
  line_.color = argb(color, alpha);
  line_.caps = caps.value_or(CapsStyle::ROUND);
  line_.joints = joints.value_or(JointStyle::ROUND);
  line_.miterLimit = miterLimit;
}

// ---- Paths

void Graphics::moveTo(double x, double y) {
  // Ends the previous part of the path. Its fill goes to the same piece as that of the next part,
  // so one part can cut a hole into the other.
  addPath();
  path_.push_back({x, y});
}

void Graphics::lineTo(double x, double y) {
  if (path_.empty()) path_.push_back({0, 0});
  path_.push_back({x, y});
}

void Graphics::curveTo(double controlX, double controlY, double anchorX, double anchorY) {
  if (path_.empty()) path_.push_back({0, 0});
  const auto [x, y] = path_.back();
  // Expresses the quadratic curve as a cubic one, whose control points lie two thirds of the way
  // from the ends to the single control point. From 0 over 30 to 60, they are 20 and 40.
  cubicCurveTo(x + (controlX - x) * 2 / 3, y + (controlY - y) * 2 / 3, anchorX + (controlX - anchorX) * 2 / 3,
               anchorY + (controlY - anchorY) * 2 / 3, anchorX, anchorY);
}

void Graphics::cubicCurveTo(double x1, double y1, double x2, double y2, double x3, double y3) {
  if (path_.empty()) path_.push_back({0, 0});
  // Copies the start point, because push_back() below may move the array.
  const auto [x0, y0] = path_.back();
  const double length = std::hypot(x1 - x0, y1 - y0) + std::hypot(x2 - x1, y2 - y1) + std::hypot(x3 - x2, y3 - y2);
  // The length of the control polygon is at least that of the curve. A length of 60 gives 60 / 6 +
  // 4 = 14 steps. NaN and infinity fail the comparison, so they are never cast to int.
  const int steps = length < 1e4 ? static_cast<int>(length / 6) + 4 : 256;
  for (int i = 1; i <= steps; ++i) {
    // The weights a to d always add up to 1. The loop starts at 1, because the start point is
    // already in the path, and the last step, with t = 1, gives the end point.
    const double t = static_cast<double>(i) / steps, s = 1 - t;
    const double a = s * s * s, b = 3 * s * s * t, c = 3 * s * t * t, d = t * t * t;
    path_.push_back({a * x0 + b * x1 + c * x2 + d * x3, a * y0 + b * y1 + c * y2 + d * y3});
  }
}

void Graphics::addArc(Path& path, double centerX, double centerY, double radiusX, double radiusY, double from,
                      double to) {
  const double size = std::min(std::max(std::abs(radiusX), std::abs(radiusY)), 1e5);
  // Enough steps that no edge is more than a quarter of a pixel away from the curve.
  const int steps = std::clamp(static_cast<int>(std::abs(to - from) * std::sqrt(size) * 0.75), 2, 256);
  // Both ends of the arc are included, and "to" may be less than "from", which reverses the
  // direction. A full circle with a radius of 100 takes 6.28 * 10 * 0.75, so 47 steps.
  for (int i = 0; i <= steps; ++i) {
    const double angle = from + (to - from) * i / steps;
    path.push_back({centerX + radiusX * std::cos(angle), centerY + radiusY * std::sin(angle)});
  }
}

void Graphics::drawRect(double x, double y, double width, double height) {
  addShape({{x, y}, {x + width, y}, {x + width, y + height}, {x, y + height}});
}

void Graphics::drawRoundRect(double x, double y, double width, double height, double ellipseWidth,
                             Null<double> ellipseHeight) {
  // The ellipse sizes are diameters, and a radius is at most half of the side: an ellipse width of
  // 20 on a width of 100 gives a radius of 10.
  const double radiusX = std::min(std::abs(ellipseWidth), std::abs(width)) / 2;
  const double radiusY = std::min(std::abs(ellipseHeight.value_or(ellipseWidth)), std::abs(height)) / 2;
  // Written as a negation, so that NaN also leads to a plain rectangle.
  if (!(radiusX > 0 && radiusY > 0)) return drawRect(x, y, width, height);
  Path path;
  // Only the four corner arcs are added. The straight sides arise between the end of one arc and
  // the start of the next, so the order of the corners matters.
  addArc(path, x + radiusX, y + radiusY, radiusX, radiusY, pi, pi * 1.5);
  addArc(path, x + width - radiusX, y + radiusY, radiusX, radiusY, pi * 1.5, pi * 2);
  addArc(path, x + width - radiusX, y + height - radiusY, radiusX, radiusY, 0, pi / 2);
  addArc(path, x + radiusX, y + height - radiusY, radiusX, radiusY, pi / 2, pi);
  addShape(std::move(path));
}

void Graphics::drawRoundRectComplex(double x, double y, double width, double height, double topLeftRadius,
                                    double topRightRadius, double bottomLeftRadius, double bottomRightRadius) {
  Path path;
  // "turn" counts the corners from the top left one in drawing order, and each one advances the
  // arc by a quarter turn: 0 runs from pi to 1.5 pi. A radius of 0 leaves a single corner point.
  const auto corner = [&](double cx, double cy, double radius, int turn) {
    const double r = std::clamp(radius, 0.0, std::min(std::abs(width), std::abs(height)) / 2);
    const double towardsX = turn == 0 || turn == 3 ? r : -r, towardsY = turn < 2 ? r : -r;
    if (r > 0)
      addArc(path, cx + towardsX, cy + towardsY, r, r, pi / 2 * (turn + 2), pi / 2 * (turn + 3));
    else
      path.push_back({cx, cy});
  };
  corner(x, y, topLeftRadius, 0);
  corner(x + width, y, topRightRadius, 1);
  corner(x + width, y + height, bottomRightRadius, 2);
  corner(x, y + height, bottomLeftRadius, 3);
  addShape(std::move(path));
}

void Graphics::drawCircle(double x, double y, double radius) {
  drawEllipse(x - radius, y - radius, radius * 2, radius * 2);
}

void Graphics::drawEllipse(double x, double y, double width, double height) {
  Path path;
  addArc(path, x + width / 2, y + height / 2, width / 2, height / 2, 0, pi * 2);
  // The arc's last point is its first one again, apart from rounding. addShape() repeats the first
  // point exactly, which triangulateLine() needs to recognize a closed line.
  path.pop_back();
  addShape(std::move(path));
}

void Graphics::drawPath(const Array<int>& commands, const Array<double>& data, Null<int>) {
  using Command = GraphicsPathCommand;
  int at = 0;
  // Missing data counts as 0, so a short array doesn't cause reads beyond its end.
  const auto next = [&] { return at < data.length() ? data[at++] : 0.0; };
  for (const int command : commands) {
    // The wide commands carry two unused numbers before the point: with 1, 2, 3, 4, the point is
    // 3, 4.
    if (command == Command::WIDE_MOVE_TO || command == Command::WIDE_LINE_TO) at += 2;
    double c[6] = {};  // control points first, then the end point
    const int count = command == Command::CUBIC_CURVE_TO ? 6 : command == Command::CURVE_TO ? 4 : 2;
    if (command != Command::NO_OP) std::generate_n(c, count, next);
    switch (command) {
      case Command::MOVE_TO:
      case Command::WIDE_MOVE_TO: moveTo(c[0], c[1]); break;
      case Command::LINE_TO:
      case Command::WIDE_LINE_TO: lineTo(c[0], c[1]); break;
      case Command::CURVE_TO: curveTo(c[0], c[1], c[2], c[3]); break;
      case Command::CUBIC_CURVE_TO: cubicCurveTo(c[0], c[1], c[2], c[3], c[4], c[5]); break;
      default: break;
    }
  }
}

void Graphics::drawTriangles(const Array<double>& vertices, const Array<int>& indices, const Array<double>& uvtData,
                             Null<int> culling) {
  addPath();
  const int points = vertices ? vertices.length() / 2 : 0;
  const int corners = indices ? indices.length() : points;
  const int parts = uvtData && points > 0 ? uvtData.length() / points : 0;  // numbers per point: two or three
  // Only the sign matters. It is compared with the winding of each triangle below, and 0 hides
  // none.
  const int hidden = culling.value_or(TriangleCulling::NONE) - TriangleCulling::NONE;
  Piece piece = fill_;
  Path all;
  std::vector<int> indexInAll(points, -1);  // -1 if a coordinate isn't finite: triangles with this point are skipped
  for (int i = 0; i < points; ++i) {
    const Spot spot{vertices[i * 2], vertices[i * 2 + 1]};
    if (!isFinite(spot)) continue;
    indexInAll[i] = static_cast<int>(all.size());
    all.push_back(spot);
    // The corners are filled in the same order as "all", so that the indices fit both. Without
    // texture coordinates they stay empty, and triangulate() derives them from the path and the
    // matrix.
    if (fill_.bitmap && parts >= 2)
      piece.corners.push_back({static_cast<float>(spot.x), static_cast<float>(spot.y),
                               static_cast<float>(uvtData[i * parts]), static_cast<float>(uvtData[i * parts + 1])});
  }
  for (int i = 0; i + 2 < corners; i += 3) {
    int at[3];
    for (int k = 0; k < 3; ++k) {
      const int index = indices ? indices[i + k] : i + k;
      // Indices out of range are treated like points that aren't finite: the triangle is skipped.
      at[k] = index < 0 || index >= points ? -1 : indexInAll[index];
    }
    if (std::min({at[0], at[1], at[2]}) < 0) continue;
    const Spot &a = all[at[0]], &b = all[at[1]], &c = all[at[2]];
    if (((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)) * hidden > 0) continue;
    piece.addTriangle(at[0], at[1], at[2]);
    if (lining_) outline({a, b, c, a});
  }
  if (!filling_ || piece.indices.empty()) return;
  piece.paths = {std::move(all)};
  pieces_.push_back(std::move(piece));
  // A later fill starts a new piece, so that it is drawn above these triangles.
  filled_ = -1;
}

void Graphics::fill(Path path) {
  // Paths with the same fill share one piece, so that overlapping ones can cut holes. A later path
  // also joins the earlier piece, and is therefore drawn below outlines recorded in between.
  if (filled_ < 0) {
    filled_ = static_cast<int>(pieces_.size());
    pieces_.push_back(fill_);
  }
  Piece& piece = pieces_[filled_];
  piece.paths.push_back(std::move(path));
  // The triangles no longer match the paths; triangulate() makes them again when it finds no
  // corners.
  piece.corners.clear();
  piece.indices.clear();
}

void Graphics::outline(Path path) {
  // Each outline gets its own piece, because triangulate() reads just the first path of a line.
  pieces_.push_back(line_);
  pieces_.back().paths.push_back(std::move(path));
}

void Graphics::addShape(Path path) {
  addPath();
  // Passes a copy, because the outline needs the path, too. The fill is closed implicitly, whereas
  // the outline needs its first point again at the end.
  if (filling_) fill(path);
  if (!lining_) return;
  path.push_back(path.front());
  outline(std::move(path));
}

void Graphics::addPath() {
  // An area needs at least three points and a line two; shorter paths are dropped. The fill must
  // come first, because outline() moves the points away.
  if (filling_ && path_.size() > 2) fill(path_);
  if (lining_ && path_.size() > 1) outline(std::move(path_));
  path_.clear();
}

void Graphics::clear() {
  pieces_.clear();
  path_.clear();
  fill_ = line_ = {};
  filling_ = lining_ = false;
  filled_ = -1;
}

void Graphics::copyFrom(Graphics* source) {
  std::vector<Piece> copy;  // copied before clear(), because "source" may be this object
  // The copies contain finished triangles. An unfinished path of the source arrives as a finished
  // piece, and the source's current styles aren't taken over.
  source->forPieces([&](const Piece& piece) { copy.push_back(piece); });
  clear();
  pieces_ = std::move(copy);
}

void Graphics::trace(Tracer& tracer) {
  const auto piece = [&](Piece& one) {
    tracer(one.bitmap);
    tracer(one.matrix);
  };
  for (Piece& one : pieces_) piece(one);
  // The current styles hold references of their own, even before a piece uses them.
  piece(fill_);
  piece(line_);
}

// ---- Triangles

int Graphics::Piece::add(double x, double y) {
  // The texture coordinates stay 0 until triangulate() calculates them at its end.
  corners.push_back({static_cast<float>(x), static_cast<float>(y), 0, 0});
  return static_cast<int>(corners.size()) - 1;
}

void Graphics::Piece::triangulate() {
  // The corners serve as a cache: a piece that has some is finished. This also preserves the
  // texture coordinates that drawTriangles() has set.
  if (!corners.empty()) return;
  // Points that aren't finite would spoil the geometry below. The indices from drawTriangles()
  // stay valid, because it has already left out such points.
  for (Path& path : paths) std::erase_if(path, [](const Spot& spot) { return !isFinite(spot); });
  // A thickness above 0 marks a line, since lineStyle() sets at least 1 and fills have 0. Lines
  // have no bitmap, so they need no texture coordinates.
  if (thickness > 0) return triangulateLine(paths.front());
  if (!indices.empty()) {  // drawTriangles() has already set the triangles
    for (const Spot& spot : paths.front()) add(spot.x, spot.y);
  } else {
    std::vector<Box> boxes(paths.size());
    for (size_t i = 0; i < paths.size(); ++i)
      for (const Spot& spot : paths[i]) boxes[i].add({}, spot.x, spot.y, 0, 0);
    // Only paths whose bounding boxes overlap must be triangulated together, because they may cut holes into each
    // other.
    std::vector<const Path*> together;
    for (size_t i = 0; i < paths.size(); ++i) {
      const Box& a = boxes[i];
      bool alone = true;
      for (size_t k = 0; alone && k < paths.size(); ++k) {
        const Box& b = boxes[k];
        // Boxes that merely touch don't count as overlapping: 0..10 and 10..20 are handled
        // separately.
        alone = i == k || a.left >= b.right || b.left >= a.right || a.top >= b.bottom || b.top >= a.bottom;
      }
      if (alone)
        triangulateConvex(paths[i]);
      else
        together.push_back(&paths[i]);
    }
    if (!together.empty()) triangulateAreas(together);
  }
  if (!bitmap) return;
  const RenderTransform at{matrix->a, matrix->b, matrix->c, matrix->d, matrix->tx, matrix->ty};
  for (Vertex& corner : corners) {
    double u = 0, v = 0;
    // Goes from the shape back to the bitmap's pixels, then to 0..1. With a matrix that scales by
    // 2, x = 50 is pixel 25, which gives u = 0.25 in a bitmap of width 100.
    at.local(corner.x, corner.y, u, v);
    corner.u = static_cast<float>(u / bitmap->width);
    corner.v = static_cast<float>(v / bitmap->height);
  }
}

// Makes a triangle fan if the path is convex and doesn't cross itself; else calls triangulateAreas().
void Graphics::Piece::triangulateConvex(const Path& path) {
  const size_t count = path.size();
  double turned = 0;
  bool left = false, right = false;
  for (size_t i = 0; i < count; ++i) {
    const Spot &a = path[i], &b = path[(i + 1) % count], &c = path[(i + 2) % count];
    const double ax = b.x - a.x, ay = b.y - a.y, bx = c.x - b.x, by = c.y - b.y;
    const double cross = ax * by - ay * bx;
    left |= cross < 0;
    right |= cross > 0;
    // Adds up the angles by which the path turns. A convex outline makes one full turn, 2 pi. A
    // five-pointed star drawn in one stroke also bends to one side only, but turns by 4 pi, so the
    // limit of 3 pi detects it.
    turned += std::abs(std::atan2(cross, ax * bx + ay * by));
  }
  if ((left && right) || turned > pi * 3) return triangulateAreas({&path});
  const int first = static_cast<int>(corners.size());
  for (const Spot& spot : path) add(spot.x, spot.y);
  // All triangles share the first point, so n points give n - 2 triangles, and fewer than three
  // points give none.
  for (int i = 2; i < static_cast<int>(count); ++i) addTriangle(first, first + i - 1, first + i);
}

// Triangulates any areas by trapezoidal decomposition: cuts them into horizontal bands at each vertex and each crossing
// of edges, so that edges don't cross within a band. In a band, the space between the first and second edge is inside,
// between the second and third outside, and so on (even-odd rule).
void Graphics::Piece::triangulateAreas(const std::vector<const Path*>& areas) {
  struct Edge {
    Spot top, bottom;
    // Returns the edge's x at a height. It divides by the edge's height, so horizontal edges must
    // never get into the list.
    double at(double y) const { return top.x + (bottom.x - top.x) * (y - top.y) / (bottom.y - top.y); }
  };
  std::vector<Edge> edges;
  std::vector<double> heights;
  for (const Path* path : areas) {
    for (size_t i = 0; i < path->size(); ++i) {
      const Spot &a = (*path)[i], &b = (*path)[(i + 1) % path->size()];
      // Each vertex is a cut, including those of horizontal edges, which are otherwise left out.
      // Edges are stored from top to bottom, whatever their direction in the path.
      heights.push_back(a.y);
      if (a.y != b.y) edges.push_back(a.y < b.y ? Edge{a, b} : Edge{b, a});
    }
  }
  // Sorting by the top lets the search below stop at the first edge that starts too low, and lets
  // the sweep take up edges in order.
  std::sort(edges.begin(), edges.end(), [](auto& a, auto& b) { return a.top.y < b.top.y; });
  constexpr size_t most = 2048;  // with more edges, the search for crossings would take too long
  for (size_t i = 0; edges.size() <= most && i < edges.size(); ++i) {
    for (size_t k = i + 1; k < edges.size() && edges[k].top.y < edges[i].bottom.y; ++k) {
      const double top = edges[k].top.y, bottom = std::min(edges[i].bottom.y, edges[k].bottom.y);
      // Compares the two edges at both ends of their common height range. A change of sign means a
      // crossing: distances of -2 at height 0 and 2 at height 10 give a cut at 10 * -2 / -4 = 5.
      const double before = edges[i].at(top) - edges[k].at(top), after = edges[i].at(bottom) - edges[k].at(bottom);
      if (before * after < 0) heights.push_back(top + (bottom - top) * before / (before - after));
    }
  }
  std::sort(heights.begin(), heights.end());

  std::vector<const Edge*> present;
  size_t next = 0;
  for (size_t i = 0; i + 1 < heights.size(); ++i) {
    const double top = heights[i], bottom = heights[i + 1], middle = (top + bottom) / 2;
    // Skips bands without height, which arise from equal heights, and bands so thin that no number
    // fits between their borders.
    if (!(top < middle && middle < bottom)) continue;
    // Edges are tested against the middle of the band, because they can meet at its borders. No
    // vertex lies within a band, so an edge that ends above the middle has ended before the band.
    std::erase_if(present, [&](const Edge* edge) { return edge->bottom.y < middle; });
    for (; next < edges.size() && edges[next].top.y < middle; ++next)
      if (edges[next].bottom.y > middle) present.push_back(&edges[next]);
    std::sort(present.begin(), present.end(), [&](auto* a, auto* b) { return a->at(middle) < b->at(middle); });
    // With a square from 0 to 10 and a hole from 3 to 6, the edges lie at 0, 3, 6 and 10, so the
    // areas 0..3 and 6..10 are filled.
    for (size_t k = 0; k + 1 < present.size(); k += 2) {
      const Edge &left = *present[k], &right = *present[k + 1];
      const int first = add(left.at(top), top);
      add(right.at(top), top);
      add(left.at(bottom), bottom);
      add(right.at(bottom), bottom);
      addTriangle(first, first + 1, first + 2);
      addTriangle(first + 2, first + 1, first + 3);
    }
  }
}

// Triangle fan from the centre to an arc. The vertices at both ends of the arc, "first" and "last", already exist.
void Graphics::Piece::addFan(int center, Spot around, double radius, double from, double to, int first, int last) {
  Path arc;
  addArc(arc, around.x, around.y, radius, radius, from, to);
  // Skips both ends of the arc and uses the existing vertices instead, so that the fan joins its
  // neighbours without a gap.
  for (size_t i = 1; i + 1 < arc.size(); ++i) {
    const int next = add(arc[i].x, arc[i].y);
    addTriangle(center, first, next);
    first = next;
  }
  addTriangle(center, first, last);
}

// Makes a strip of triangles along the path. The segments share vertices instead of overlapping, because overlaps would
// be visible in half-transparent lines. Only the outer side of a bend gets triangles of its own.
void Graphics::Piece::triangulateLine(const Path& path) {
  Path line;
  // Drops repeated points, because sideOf() would divide by a length of 0.
  for (const Spot& spot : path)
    if (line.empty() || spot.x != line.back().x || spot.y != line.back().y) line.push_back(spot);
  // A closed line has at least three different positions in the list plus the repeated first
  // point. That point is removed, and the indices wrap around instead.
  const bool closed = line.size() > 3 && line.front().x == line.back().x && line.front().y == line.back().y;
  if (closed) line.pop_back();
  const size_t count = line.size();
  if (count < 2) return;
  const double half = thickness / 2;

  struct Side {
    double x, y, length;  // x, y: the segment's normal, whose length is half the line's thickness
  };
  const auto sideOf = [&](size_t segment) {
    // The modulo lets the last segment of a closed line lead back to the first point. For a
    // segment to the right with a thickness of 4, the normal is 0, 2.
    const Spot &a = line[segment % count], &b = line[(segment + 1) % count];
    const double length = std::hypot(b.x - a.x, b.y - a.y);
    return Side{-(b.y - a.y) / length * half, (b.x - a.x) / length * half, length};
  };
  using Pair = std::array<int, 2>;  // indices of two vertices, one on each side of the line
  // For each point, "arrives" holds the vertices where the segment before it ends, and "leaves"
  // those where the next one starts. They are the same where no joint is needed.
  std::vector<Pair> arrives(count), leaves(count);
  for (size_t i = 0; i < count; ++i) {
    const Spot at = line[i];
    if (!closed && (i == 0 || i + 1 == count)) {
      const Side side = sideOf(i == 0 ? 0 : i - 1);
      const double ahead = caps == CapsStyle::SQUARE ? (i == 0 ? -1 : 1) : 0;
      // Turning the normal by 90 degrees gives the segment's direction with half the thickness as
      // its length, so a square cap extends the line by that much.
      const double x = at.x + side.y * ahead, y = at.y - side.x * ahead;
      arrives[i] = leaves[i] = {add(x + side.x, y + side.y), add(x - side.x, y - side.y)};
      if (caps == CapsStyle::ROUND && thickness > 2) {
        const double angle = std::atan2(side.y, side.x);
        // The half circle starts at the first vertex of the end. The sign of pi sends it backwards
        // at the start of the line and forwards at its end.
        addFan(add(at.x, at.y), at, half, angle, angle + (i == 0 ? pi : -pi), arrives[i][0], arrives[i][1]);
      }
      continue;
    }
    // Adding count keeps the unsigned index from wrapping below 0 at the first point of a closed
    // line.
    const Side before = sideOf(i + count - 1), after = sideOf(i);
    const double sumX = before.x + after.x, sumY = before.y + after.y, square = sumX * sumX + sumY * sumY;
    // x, y leads to the point where the borders of both segments meet. For a right angle with half
    // = 1, the normals 0, 1 and -1, 0 add up to -1, 1, so reach is 1 and the distance 1.41. If the
    // line turns straight back, the sum is 0 and there is no such point.
    const double reach = square > 0 ? 2 * half * half / square : 0, x = sumX * reach, y = sumY * reach;
    // The product is the cosine of the bend times half * half, so bends below about 18 degrees
    // count as straight.
    if (before.x * after.x + before.y * after.y > 0.95 * half * half) {  // almost straight: no joint is needed
      arrives[i] = leaves[i] = {add(at.x + x, at.y + y), add(at.x - x, at.y - y)};
      continue;
    }
    const int inner = before.x * after.y - before.y * after.x > 0 ? 0 : 1, outer = 1 - inner;
    const double out = inner == 0 ? -1 : 1, length = std::hypot(x, y);
    // On short segments, the inner meeting point would lie beyond their other end. The line's own
    // point is used then.
    const bool fits = reach > 0 && length < std::min(before.length, after.length);
    const int bend = fits ? add(at.x - out * x, at.y - out * y) : add(at.x, at.y);
    arrives[i][inner] = leaves[i][inner] = bend;
    const int first = arrives[i][outer] = add(at.x + out * before.x, at.y + out * before.y);
    const int last = leaves[i][outer] = add(at.x + out * after.x, at.y + out * after.y);
    if (joints == JointStyle::ROUND) {
      const double from = std::atan2(out * before.y, out * before.x);
      // Brings the angle into -pi..pi, so that the fan takes the short way: from 170 to -170
      // degrees it turns by 20, not by -340.
      const double turn = std::remainder(std::atan2(out * after.y, out * after.x) - from, 2 * pi);
      addFan(bend, at, half, from, from + turn, first, last);
    } else if (joints == JointStyle::MITER && reach > 0 && length <= half * miterLimit) {
      // The sharp tip is used up to miterLimit times half the thickness. Beyond this, as with
      // other joint styles, the corner is cut off by a single triangle.
      const int tip = add(at.x + out * x, at.y + out * y);
      addTriangle(bend, first, tip);
      addTriangle(bend, tip, last);
    } else {
      addTriangle(bend, first, last);
    }
  }
  // An open line has one segment fewer than points. A closed one has as many, and its last segment
  // ends at point 0.
  for (size_t i = 0; i + !closed < count; ++i) {
    const Pair &from = leaves[i], &to = arrives[(i + 1) % count];
    addTriangle(from[0], from[1], to[0]);
    addTriangle(to[0], from[1], to[1]);
  }
}

// ---- Drawing

// Calls "work" for each piece. The unfinished path is included: it becomes a temporary piece, which is removed after
// the calls.
template <class Work>
void Graphics::forPieces(Work work) {
  // "work" must not add or remove pieces, because the loop below runs over pieces_ itself.
  const size_t finished = pieces_.size();
  const int filled = filled_;
  const Path open = path_;
  if (!open.empty()) {
    // Without this, the open path would be added to a finished piece, and resize() below couldn't
    // remove it again.
    filled_ = -1;
    addPath();
  }
  for (Piece& piece : pieces_) {
    piece.triangulate();
    work(piece);
  }
  pieces_.resize(finished);
  filled_ = filled;
  path_ = open;
}

void Graphics::render(Canvas& canvas, const RenderTransform& at) {
  forPieces([&](const Piece& piece) {
    // Fully transparent pieces aren't drawn, but covers() still finds them, so an invisible fill
    // can take mouse events.
    if (piece.color >> 24 == 0) return;
    canvas.drawTriangles(at, piece.corners, piece.indices, piece.color, piece.bitmap, piece.smooth, piece.repeat);
  });
}

void Graphics::measure(Box& box, const RenderTransform& at) {
  const auto add = [&](const Path& path, double thickness) {
    // A point of a line counts as a square with the line's thickness, centred on the point. This
    // works on the paths, so nothing has to be triangulated.
    for (const Spot& spot : path) box.add(at, spot.x - thickness / 2, spot.y - thickness / 2, thickness, thickness);
  };
  for (const Piece& piece : pieces_)
    for (const Path& path : piece.paths) add(path, piece.thickness);
  if (filling_ || lining_) add(path_, lining_ ? line_.thickness : 0);
}

bool Graphics::covers(const RenderTransform& at, double px, double py) {
  double x, y;
  // The point is converted to the shape's coordinates once, instead of transforming every
  // triangle.
  if (!at.local(px, py, x, y)) return false;
  bool found = false;
  forPieces([&](const Piece& piece) {
    for (size_t i = 0; !found && i + 2 < piece.indices.size(); i += 3) {
      int sides = 0;
      for (int k = 0; k < 3; ++k) {
        const Vertex &a = piece.corners[piece.indices[i + k]], &b = piece.corners[piece.indices[i + (k + 1) % 3]];
        const double cross = (b.x - a.x) * (y - a.y) - (b.y - a.y) * (x - a.x);
        // Bit 1 or 2 records on which side of an edge the point lies. Inside a triangle, only one
        // of them is set, whichever way the triangle winds. A point exactly on an edge sets no bit
        // there, and so still counts as inside.
        sides |= cross > 0 ? 1 : cross < 0 ? 2 : 0;
      }
      found = sides == 1 || sides == 2;
    }
  });
  return found;
}

}  // namespace openfl::display
