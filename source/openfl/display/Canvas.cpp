/*
 * Does the arithmetic for placing objects on a canvas: combining and inverting matrices, and
 * growing bounding boxes by transformed rectangles.
 */
#include "openfl/display/Canvas.h"

#include <algorithm>

namespace openfl::display {

// The child's matrix applies first, then this one: with a = 2 and tx = 10, a child at itx = 5 gets
// tx = 20.
RenderTransform RenderTransform::at(double ia, double ib, double ic, double id, double itx, double ity) const {
  RenderTransform inner = *this;
  inner.a = a * ia + c * ib;
  inner.b = b * ia + d * ib;
  inner.c = a * ic + c * id;
  inner.d = b * ic + d * id;
  inner.tx = x(itx, ity);
  inner.ty = y(itx, ity);
  return inner;
}

bool RenderTransform::local(double px, double py, double& lx, double& ly) const {
  const double determinant = a * d - b * c;
  // The second test catches NaN. On failure lx and ly keep the caller's values.
  if (determinant == 0 || determinant != determinant) return false;
  lx = (d * (px - tx) - c * (py - ty)) / determinant;
  ly = (a * (py - ty) - b * (px - tx)) / determinant;
  return true;
}

RenderTransform RenderTransform::inverse() const {
  RenderTransform back;
  const double determinant = a * d - b * c;
  if (determinant == 0 || determinant != determinant) {
    back.a = back.d = 0;
    return back;
  }
  back.a = d / determinant;
  back.b = -b / determinant;
  back.c = -c / determinant;
  back.d = a / determinant;
  // Uses the inverted coefficients: a = 2, tx = 10 gives back.a = 0.5, back.tx = -5, so 10 maps to
  // 0.
  back.tx = -(back.a * tx + back.c * ty);
  back.ty = -(back.b * tx + back.d * ty);
  return back;
}

void Box::add(const RenderTransform& at, double x, double y, double width, double height) {
  // Rotation can make any corner the outermost, so all four are transformed. A NaN corner compares
  // false and changes nothing.
  for (const double px : {x, x + width}) {
    for (const double py : {y, y + height}) {
      const double cx = at.x(px, py), cy = at.y(px, py);
      left = std::min(left, cx);
      right = std::max(right, cx);
      top = std::min(top, cy);
      bottom = std::max(bottom, cy);
    }
  }
}

void Box::add(const Box& other) {
  left = std::min(left, other.left);
  right = std::max(right, other.right);
  top = std::min(top, other.top);
  bottom = std::max(bottom, other.bottom);
}

}  // namespace openfl::display
