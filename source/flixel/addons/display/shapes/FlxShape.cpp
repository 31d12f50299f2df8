/*
 * Draws geometric shapes into a sprite's own bitmap, and draws them again after a change. Setters
 * just raise shapeDirty; draw() and get_pixels() then call redrawShape(), where a subclass
 * measures its shape with setCanvas() and hands over to FlxShape::redrawShape(), which prepares
 * the bitmap and calls drawSpecificShape(). The matrix passed to that method shifts the shape's
 * coordinates into the bitmap, past the margin for the line. A subclass's construct() must store
 * its dimensions before the first redrawShape(), which already reads them.
 */
#include "flixel/addons/display/shapes/FlxShape.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/util/FlxColor.h"
#include "flixel/util/FlxSpriteUtil.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/Matrix.h"

namespace flixel::addons::display::shapes {

using openfl::display::BitmapData;
using openfl::geom::Matrix;
using util::FlxColor;
using util::FlxSpriteUtil;

void FlxShape::construct(double x, double y, double canvasWidth, double canvasHeight, const Record& newLine,
                         int newFill) {
  FlxSprite::construct(x, y);
  lineStyle = newLine;
  fillColor = newFill;
  setCanvas(0, 0, canvasWidth, canvasHeight);
}

void FlxShape::setCanvas(double left, double top, double right, double bottom) {
  left_ = left;
  top_ = top;
  // Limits the size of the bitmap, and turns a negative extent into 0.
  wide_ = std::clamp(right - left, 0.0, 8000.0);
  high_ = std::clamp(bottom - top, 0.0, 8000.0);
}

Record FlxShape::set_lineStyle(const Record& value) {
  shapeDirty = true;
  return lineStyle.value = value;
}

int FlxShape::set_fillColor(int value) {
  shapeDirty = true;
  return fillColor.value = value;
}

void FlxShape::redrawShape() {
  // Cleared before drawing: get_pixels() redraws a dirty shape, so code that reads the bitmap
  // while drawing, such as cutOut(), would otherwise start the redraw again without end.
  shapeDirty = false;
  // Room for the outer half of the line. A thickness of 3 gives a margin of 2, so a 10 x 10 box
  // gets a 14 x 14 bitmap.
  const double edge = std::ceil(thickness() / 2);
  const int canvasWidth = std::max(1, static_cast<int>(std::ceil(wide_ + 2 * edge)));
  const int canvasHeight = std::max(1, static_cast<int>(std::ceil(high_ + 2 * edge)));
  Ref<BitmapData> picture = FlxSprite::get_pixels();
  if (picture && picture->width == canvasWidth && picture->height == canvasHeight)
    picture->fillRect(picture->rect, 0);
  else
    makeGraphic(canvasWidth, canvasHeight, 0, true);
  drawSpecificShape(make<Matrix>(1, 0, 0, 1, edge - left_, edge - top_));
  // The hitbox leaves out the line's margin, and the offset moves the bitmap back so that the
  // shape's own origin falls on the sprite's position.
  width = wide_;
  height = high_;
  offset->set(edge - left_, edge - top_);
}

void FlxShape::draw() {
  if (shapeDirty) redrawShape();
  FlxSprite::draw();
}

Ref<BitmapData> FlxShape::get_pixels() {
  if (shapeDirty) redrawShape();
  return FlxSprite::get_pixels();
}

void FlxShapeBox::construct(double x, double y, double wide, double high, const Record& line, int fill) {
  shape_id = "box";
  shapeWidth = wide;
  shapeHeight = high;
  FlxShape::construct(x, y, wide, high, line, fill);
  redrawShape();
}

void FlxShapeBox::redrawShape() {
  // Measured again here, since the dimensions may have changed after construct().
  setCanvas(0, 0, shapeWidth, shapeHeight);
  FlxShape::redrawShape();
}

void FlxShapeBox::drawSpecificShape(const Ref<Matrix>& matrix) {
  FlxSpriteUtil::drawRect(this, 0, 0, shapeWidth, shapeHeight, fillColor, lineStyle, {{"matrix", matrix}});
}

void FlxShapeCircle::construct(double x, double y, double newRadius, const Record& line, int fill) {
  shape_id = "circle";
  radius = newRadius;
  FlxShape::construct(x, y, newRadius * 2, newRadius * 2, line, fill);
  redrawShape();
}

void FlxShapeCircle::redrawShape() {
  setCanvas(0, 0, radius * 2, radius * 2);
  FlxShape::redrawShape();
}

void FlxShapeCircle::drawSpecificShape(const Ref<Matrix>& matrix) {
  FlxSpriteUtil::drawCircle(this, radius, radius, radius, fillColor, lineStyle, {{"matrix", matrix}});
}

void FlxShapeDoubleCircle::construct(double x, double y, double radiusOut, double radiusIn, const Record& line,
                                     int fill) {
  shape_id = "double circle";
  radius_out = radiusOut;
  radius_in = radiusIn;
  FlxShape::construct(x, y, radiusOut * 2, radiusOut * 2, line, fill);
  redrawShape();
}

void FlxShapeDoubleCircle::redrawShape() {
  setCanvas(0, 0, radius_out * 2, radius_out * 2);
  FlxShape::redrawShape();
}

void FlxShapeDoubleCircle::drawSpecificShape(const Ref<Matrix>& matrix) {
  const Record style{{"matrix", matrix}};
  FlxSpriteUtil::drawCircle(this, radius_out, radius_out, radius_out, fillColor, lineStyle, style);
  // A line style without a colour counts as black. With no line at all the colour is 0, which is
  // transparent.
  FlxSpriteUtil::drawCircle(this, radius_out, radius_out, radius_in,
                            lineStyle ? lineStyle.value.get<int>("color"_s, FlxColor::BLACK) : 0, {}, style);
}

namespace {

// Cuts a hole into the sprite's bitmap, in the shape that "draw" draws.
template <class Draw>
void cutOut(FlxSprite* sprite, const Draw& draw) {
  Ref<BitmapData> picture = sprite->pixels;
  // The hole is drawn in a scratch sprite of the same size, so the same matrix puts it in the
  // right place.
  auto hole = make<FlxSprite>();
  hole->makeGraphic(picture->width, picture->height, 0, true);
  draw(hole);
  Ref<BitmapData> mask = hole->pixels;
  uint32_t *to = picture->pixels(), *from = mask->pixels();
  if (!to || !from) return;
  for (int i = picture->width * picture->height; i > 0; --i, ++to, ++from) {
    // Scales the pixel's alpha by what the mask leaves, which keeps smooth edges smooth: 255 under
    // a mask alpha of 128 becomes 255 * 127 / 255 = 127. The mask's colour has no effect.
    const uint32_t alpha = (*to >> 24) * (255 - (*from >> 24)) / 255;
    *to = alpha ? (*to & 0xffffff) | alpha << 24 : 0;
  }
  // The loop wrote to the pixels directly, so the bitmap has to be told that they changed.
  picture->markDirty();
}

}  // namespace

void FlxShapeDonut::drawSpecificShape(const Ref<Matrix>& matrix) {
  const Record style{{"matrix", matrix}};
  FlxSpriteUtil::drawCircle(this, radius_out, radius_out, radius_out, fillColor, lineStyle, style);
  cutOut(this, [&](const Ref<FlxSprite>& hole) {
    FlxSpriteUtil::drawCircle(hole, radius_out, radius_out, radius_in, FlxColor::BLACK, {}, style);
  });
  // Drawn after the cut, which would otherwise remove the half of this line that lies inside the
  // hole. The fill of 0 keeps the hole empty.
  if (lineStyle) FlxSpriteUtil::drawCircle(this, radius_out, radius_out, radius_in, 0, lineStyle, style);
}

void FlxShapeSquareDonut::drawSpecificShape(const Ref<Matrix>& matrix) {
  const Record style{{"matrix", matrix}};
  // With radii of 10 and 5, the hole starts at 5 and is 10 wide, in the middle of a 20 x 20
  // square.
  const double in = radius_out - radius_in, size = radius_in * 2;
  FlxSpriteUtil::drawRect(this, 0, 0, radius_out * 2, radius_out * 2, fillColor, lineStyle, style);
  cutOut(this, [&](const Ref<FlxSprite>& hole) {
    FlxSpriteUtil::drawRect(hole, in, in, size, size, FlxColor::BLACK, {}, style);
  });
  if (lineStyle) FlxSpriteUtil::drawRect(this, in, in, size, size, 0, lineStyle, style);
}

void FlxShapeCross::construct(double x, double y, double acrossLength, double acrossSize, double downLength,
                              double downSize, double crossH, double crossV, const Record& line, int fill) {
  shape_id = "cross";
  horizontalLength = acrossLength;
  horizontalSize = acrossSize;
  verticalLength = downLength;
  verticalSize = downSize;
  intersectionH = crossH;
  intersectionV = crossV;
  FlxShape::construct(x, y, acrossLength, downLength, line, fill);
  redrawShape();
}

void FlxShapeCross::redrawShape() {
  setCanvas(0, 0, std::max<double>(horizontalLength, verticalSize), std::max<double>(verticalLength, horizontalSize));
  FlxShape::redrawShape();
}

void FlxShapeCross::drawSpecificShape(const Ref<Matrix>& matrix) {
  // The fraction applies to the space that the other bar leaves free: with length 10, size 4 and
  // 0.5, the vertical bar runs from 3 to 7. 0 puts it at the left end, 1 at the right.
  const double left = (horizontalLength - verticalSize) * intersectionH, right = left + verticalSize;
  const double top = (verticalLength - horizontalSize) * intersectionV, bottom = top + horizontalSize;
  const double wide = horizontalLength, high = verticalLength;
  // A single outline of 12 corners, clockwise from the top of the vertical bar, so that no line is
  // drawn where the bars overlap.
  auto outline = Array<Ref<FlxBasePoint>>::make();
  for (auto [x, y] : std::initializer_list<std::pair<double, double>>{{left, 0},
                                                                      {right, 0},
                                                                      {right, top},
                                                                      {wide, top},
                                                                      {wide, bottom},
                                                                      {right, bottom},
                                                                      {right, high},
                                                                      {left, high},
                                                                      {left, bottom},
                                                                      {0, bottom},
                                                                      {0, top},
                                                                      {left, top}})
    outline.push(make<FlxBasePoint>(x, y));
  FlxSpriteUtil::drawPolygon(this, outline, fillColor, lineStyle, {{"matrix", matrix}});
}

void FlxShapeGrid::construct(double x, double y, double wide, double high, int across, int down, const Record& line,
                             int fill) {
  shape_id = "grid";
  cellWidth = wide;
  cellHeight = high;
  cellsWide = across;
  cellsTall = down;
  FlxShape::construct(x, y, wide * across, high * down,
                      line ? line : Record{{"thickness", 1}, {"color", FlxColor::WHITE}}, fill);
  redrawShape();
}

void FlxShapeGrid::redrawShape() {
  setCanvas(0, 0, cellWidth * cellsWide, cellHeight * cellsTall);
  FlxShape::redrawShape();
}

void FlxShapeGrid::drawSpecificShape(const Ref<Matrix>& matrix) {
  const Record style{{"matrix", matrix}};
  const double wide = cellWidth * cellsWide, high = cellHeight * cellsTall;
  // Draws the fill and the outer border; the loops add the lines between cells. Three cells of
  // width 10 give lines at 10 and 20.
  FlxSpriteUtil::drawRect(this, 0, 0, wide, high, fillColor, lineStyle, style);
  // At most one line per pixel: a script may ask for millions of cells, which would take too long to draw.
  for (int i = 1; i < std::min<int>(cellsWide, frameWidth); ++i)
    FlxSpriteUtil::drawLine(this, i * cellWidth, 0, i * cellWidth, high, lineStyle, style);
  for (int i = 1; i < std::min<int>(cellsTall, frameHeight); ++i)
    FlxSpriteUtil::drawLine(this, 0, i * cellHeight, wide, i * cellHeight, lineStyle, style);
}

void FlxShapeLine::construct(double x, double y, const Ref<FlxBasePoint>& a, const Ref<FlxBasePoint>& b,
                             const Record& line) {
  // An id set earlier by a subclass is kept.
  if (!shape_id) shape_id = "line";
  point = a ? a : make<FlxBasePoint>();
  point2 = b ? b : make<FlxBasePoint>(10, 10);
  FlxShape::construct(x, y, 0, 0, line ? line : Record{{"thickness", 1}, {"color", FlxColor::WHITE}}, 0);
  redrawShape();
}

Ref<FlxBasePoint> FlxShapeLine::set_point(const Ref<FlxBasePoint>& value) {
  shapeDirty = true;
  return point.value = value;
}

Ref<FlxBasePoint> FlxShapeLine::set_point2(const Ref<FlxBasePoint>& value) {
  shapeDirty = true;
  return point2.value = value;
}

void FlxShapeLine::redrawShape() {
  const double more = room();
  // The ends may be negative and in either order. From (30, 5) to (-10, 20), the box starts at
  // (-10, 5) and measures 40 x 15, before room() widens it on both sides.
  setCanvas(std::min<double>(point->x, point2->x) - more, std::min<double>(point->y, point2->y) - more,
            std::max<double>(point->x, point2->x) + more, std::max<double>(point->y, point2->y) + more);
  FlxShape::redrawShape();
}

void FlxShapeLine::drawSpecificShape(const Ref<Matrix>& matrix) {
  FlxSpriteUtil::drawLine(this, point->x, point->y, point2->x, point2->y, lineStyle, {{"matrix", matrix}});
}

void FlxShapeArrow::construct(double x, double y, const Ref<FlxBasePoint>& start, const Ref<FlxBasePoint>& end,
                              double size, const Record& line) {
  shape_id = "arrow";
  // Set before the base construct(), which draws the arrow at once and needs the size for room()
  // and the head.
  arrowSize = size;
  FlxShapeLine::construct(x, y, start, end, line);
}

void FlxShapeArrow::drawSpecificShape(const Ref<Matrix>& matrix) {
  FlxShapeLine::drawSpecificShape(matrix);
  const double dx = point2->x - point->x, dy = point2->y - point->y, length = std::hypot(dx, dy);
  // When both ends coincide, the head has no direction and the division below would be by zero.
  if (length == 0) return;
  const double alongX = dx / length * arrowSize, alongY = dy / length * arrowSize;
  // Middle of the head's base; the corners lie half of arrowSize to either side. From (0, 0) to
  // (30, 0) with size 10, they are (20, 5) and (20, -5).
  const double backX = point2->x - alongX, backY = point2->y - alongY;
  const int color = lineStyle ? lineStyle.value.get<int>("color"_s, FlxColor::BLACK) : FlxColor::WHITE;
  FlxSpriteUtil::drawPolygon(
      this,
      {make<FlxBasePoint>(point2->x, point2->y), make<FlxBasePoint>(backX - alongY / 2, backY + alongX / 2),
       make<FlxBasePoint>(backX + alongY / 2, backY - alongX / 2)},
      color, {}, {{"matrix", matrix}});
}

void FlxShapeLightning::construct(double x, double y, const Ref<FlxBasePoint>& a, const Ref<FlxBasePoint>& b,
                                  const Record& given, bool useDefaults) {
  shape_id = "lightning";
  Record style = given ? given : Record{{"thickness", 1}, {"color", FlxColor::WHITE}};
  // The style is read before FlxShapeLine::construct(), because that already computes and draws
  // the lightning.
  detail = style.get<double>("detail"_s, 5);
  displacement = style.get<double>("displacement"_s, 50);
  halo_cols = style.get<Array<int>>("halo_colors"_s);
  if (!halo_cols && useDefaults)
    halo_cols = {static_cast<int>(0xff88aaee), static_cast<int>(0xff5555cc), static_cast<int>(0xff334488)};
  FlxShapeLine::construct(x, y, a, b, style);
}

// Along one axis, midpoints stray by up to half of the displacement, then a quarter and so on,
// which adds up to less than the whole. A halo ring adds 3 to the thickness, 1.5 per side, so 2
// pixels per colour are enough.
double FlxShapeLightning::room() const { return displacement + (halo_cols ? halo_cols.length() * 2 : 0); }

// Midpoint displacement: halves the line recursively and moves each midpoint by a random distance.
void FlxShapeLightning::calculate(const Ref<FlxBasePoint>& a, const Ref<FlxBasePoint>& b, double stray, int iteration) {
  // With the defaults, stray goes 50, 25, 12.5, 6.25, 3.125 and falls below 5 after four halvings,
  // which gives 16 segments. The limit on iteration caps the list at 8192 segments when detail is
  // tiny or displacement huge.
  if (stray < std::max(detail, 0.5) || iteration > 12) {
    list_segs.push(make<LineSegment>(a, b));
    return;
  }
  auto aside = [stray] { return FlxG::random->float_(-0.5, 0.5) * stray; };
  auto middle = make<FlxBasePoint>((a->x + b->x) / 2 + aside(), (a->y + b->y) / 2 + aside());
  calculate(a, middle, stray / 2, iteration + 1);
  calculate(middle, b, stray / 2, iteration + 1);
}

void FlxShapeLightning::redrawShape() {
  // A redraw rolls a new random path, so even a change of colour alters the shape. The path must
  // be complete before the base method runs, because that draws list_segs.
  list_segs = Array<Ref<LineSegment>>::make();
  calculate(point, point2, displacement, 0);
  FlxShapeLine::redrawShape();
}

void FlxShapeLightning::drawSpecificShape(const Ref<Matrix>& matrix) {
  const Record style{{"matrix", matrix}};
  // Goes from the outermost ring inwards, so that the narrower lines cover the wider ones. A
  // thickness of 1 with three colours gives widths of 10, 7 and 4; ring 0 is the line itself.
  for (int ring = halo_cols ? halo_cols.length() : 0; ring >= 0; --ring) {
    const Record line =
        ring == 0 ? lineStyle.value : Record{{"thickness", thickness() + ring * 3}, {"color", halo_cols[ring - 1]}};
    for (Ref<LineSegment> part : list_segs)
      FlxSpriteUtil::drawLine(this, part->a->x, part->a->y, part->b->x, part->b->y, line, style);
  }
}

}  // namespace flixel::addons::display::shapes
