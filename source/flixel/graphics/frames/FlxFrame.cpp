/*
 * Describes one picture in a sheet and restores it: frame is the rectangle in the sheet, possibly
 * rotated, while sourceSize and offset give the size of the upright picture and the place of the
 * kept pixels in it. prepareMatrix() joins these into one transform, which paint() uses for
 * rotated or flipped frames. clipTo() narrows a copy made by copyTo().
 */
#include "flixel/graphics/frames/FlxFrame.h"

#include <cmath>

#include "flixel/graphics/FlxGraphic.h"
#include "flixel/math/FlxMatrix.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/Point.h"
#include "openfl/geom/Rectangle.h"
#include "runtime/Std.h"

namespace flixel::graphics::frames {

using openfl::display::BitmapData;
using openfl::geom::Point;
using openfl::geom::Rectangle;

void FlxFrame::construct(const Ref<FlxGraphic>& parent, int angle, bool flipX, bool flipY, double duration) {
  this->parent = parent;
  this->angle = angle;
  this->flipX = flipX;
  this->flipY = flipY;
  this->duration = duration;
  frame = make<FlxRect>();
  sourceSize = make<FlxBasePoint>();
  offset = make<FlxBasePoint>();
}

namespace {

// A quarter turn around the origin moves the picture to negative coordinates, and the shift brings
// it back: 30 by 10 turned by 90 degrees covers x from -10 to 0, so 10 is added.
void turn(FlxMatrix& matrix, int angle, double width, double height) {
  if (angle == FlxFrameAngle::ANGLE_90) {
    matrix.rotateByPositive90();
    matrix.tx += height;
  } else if (angle == FlxFrameAngle::ANGLE_NEG_90) {
    matrix.rotateByNegative90();
    matrix.ty += width;
  }
}

}  // namespace

Ref<FlxMatrix> FlxFrame::prepareMatrix(const Ref<FlxMatrix>& matrix, int rotation, bool flipX, bool flipY) {
  FlxMatrix& m = *matrix;
  m.setTo(1, 0, 0, 1, 0, 0);
  double width = sourceSize->x, height = sourceSize->y;
  // Undoes the rotation in the sheet, so it takes the size of the sheet rectangle. It must precede
  // the offset, which is in upright coordinates.
  if (angle) turn(m, angle, frame->width, frame->height);
  m.tx += offset->x;
  m.ty += offset->y;
  if (rotation) {
    turn(m, rotation, width, height);
    std::swap(width, height);
  }
  // Mirrors within the final width: with a width of 40, tx 5 becomes 35. A flip stored in the
  // frame cancels a requested one.
  if (flipX != this->flipX) m.setTo(-m.a, m.b, -m.c, m.d, width - m.tx, m.ty);
  if (flipY != this->flipY) m.setTo(m.a, -m.b, m.c, -m.d, m.tx, height - m.ty);
  return matrix;
}

Ref<FlxFrame> FlxFrame::clipTo(const Ref<FlxRect>& rect, Ref<FlxFrame> result) {
  result = copyTo(std::move(result));
  // Size of the frame's area after undoing its rotation in the sheet.
  double width = frame->width, height = frame->height;
  if (angle) std::swap(width, height);
  // Moves the rectangle into the coordinates of the kept area and limits it to that: with offset
  // 10 and width 20, x from 15 to 40 becomes 5 to 20.
  double left = std::max<double>(rect->x - offset->x, 0),
         right = std::min<double>(rect->get_right() - offset->x, width);
  double top = std::max<double>(rect->y - offset->y, 0),
         bottom = std::min<double>(rect->get_bottom() - offset->y, height);
  rect->putWeak();
  if (type == FlxFrameType::EMPTY || left >= right || top >= bottom) {
    result->type = FlxFrameType::EMPTY;
    result->frame->set();
    return result;
  }
  // The offset grows by what is cut off at the left and top, so the remaining pixels keep their
  // place.
  result->offset->set(offset->x + left, offset->y + top);
  // Maps the cut back to the sheet, where upright x runs along y in a rotated frame. With ANGLE_90
  // it runs backwards: an upright width of 30 cut to 0 to 20 takes the sheet rows 10 to 30.
  if (angle == FlxFrameAngle::ANGLE_0)
    result->frame->set(frame->x + left, frame->y + top, right - left, bottom - top);
  else if (angle == FlxFrameAngle::ANGLE_90)
    result->frame->set(frame->x + top, frame->y + width - right, bottom - top, right - left);
  else
    result->frame->set(frame->x + height - bottom, frame->y + left, bottom - top, right - left);
  return result;
}

Ref<FlxFrame> FlxFrame::copyTo(Ref<FlxFrame> clone) {
  if (!clone) clone = make<FlxFrame>(parent);
  clone->name = name;
  clone->parent = parent;
  clone->angle = angle;
  clone->flipX = flipX;
  clone->flipY = flipY;
  clone->duration = duration;
  clone->type = type;
  clone->frame->set(frame->x, frame->y, frame->width, frame->height);
  clone->sourceSize->set(sourceSize->x, sourceSize->y);
  clone->offset->set(offset->x, offset->y);
  return clone;
}

Ref<BitmapData> FlxFrame::paint(Ref<BitmapData> bmd, const Ref<FlxBasePoint>& point, bool mergeAlpha) {
  if (!bmd) {
    auto side = [](double size) { return std::clamp(static_cast<int>(std::ceil(size)), 1, 8192); };
    bmd = make<BitmapData>(side(sourceSize->x), side(sourceSize->y), true, 0);
  }
  const double atX = point ? point->x.value : 0, atY = point ? point->y.value : 0;
  if (point) point->putWeak();
  Ref<BitmapData> sheet = parent ? parent->bitmap.value : nullptr;
  if (!sheet || type == FlxFrameType::EMPTY) return bmd;
  auto part = make<Rectangle>(frame->x, frame->y, frame->width, frame->height);
  if (!angle && !flipX && !flipY) {
    bmd->copyPixels(sheet, part, make<Point>(atX + offset->x, atY + offset->y), nullptr, nullptr, mergeAlpha);
    return bmd;
  }
  // The matrix expects the frame's corner at 0, 0, and draw() takes a whole bitmap, so the part is
  // first copied out of the sheet.
  auto kept = make<BitmapData>(static_cast<int>(frame->width), static_cast<int>(frame->height), true, 0);
  kept->copyPixels(sheet, part, make<Point>());
  Ref<FlxMatrix> matrix = prepareMatrix(make<FlxMatrix>());
  matrix->translate(atX, atY);
  bmd->draw(kept.get(), matrix);
  return bmd;
}

// Sprites may still hold the frame, so it becomes EMPTY, which draws nothing.
void FlxFrame::destroy() {
  parent = nullptr;
  type = FlxFrameType::EMPTY;
}

String FlxFrame::toString() {
  return "(name: "_s + name + " | x: "_s + Value(frame->x).toString() + " | y: "_s + Value(frame->y).toString() +
         " | w: "_s + Value(frame->width).toString() + " | h: "_s + Value(frame->height).toString() + ")"_s;
}

// Compares by number, so 10 sorts after 9: "walk0012.png" with the lengths 4 and 4 gives 12. A
// name without a number there counts as 0.
int FlxFrame::sortByName(FlxFrame* frame1, FlxFrame* frame2, int prefixLength, int postfixLength) {
  auto number = [&](const String& name) {
    return Std::parseInt(name.substring(prefixLength, name.length() - postfixLength)).value_or(0);
  };
  int a = number(frame1->name), b = number(frame2->name);
  return a < b ? -1 : a > b;
}

}  // namespace flixel::graphics::frames
