// Affine transform of points: x' = a x + c y + tx, y' = b x + d y + ty. Methods such as rotate() append their
// transform: it is applied to the result of the existing transform.
#pragma once

#include "openfl/geom/Point.h"
#include "runtime/runtime.h"

namespace openfl::geom {

class Matrix : public Object {
 public:
  double a = 1;
  double b = 0;
  double c = 0;
  double d = 1;
  double tx = 0;
  double ty = 0;

  void construct(double a = 1, double b = 0, double c = 0, double d = 1, double tx = 0, double ty = 0);
  Ref<Matrix> clone() const;
  void concat(Matrix* next);
  void copyFrom(Matrix* other);
  void createBox(double scaleX, double scaleY, double rotation = 0, double tx = 0, double ty = 0);
  // For gradients: maps the square of side 1638.4 around the origin to the box.
  void createGradientBox(double width, double height, double rotation = 0, double tx = 0, double ty = 0);
  Ref<Point> deltaTransformPoint(Point* point) const;
  bool equals(Matrix* other) const;
  void identity();
  Ref<Matrix> invert();  // returns itself; without an inverse, a to d become 0, and tx and ty are negated
  void rotate(double theta);
  void scale(double sx, double sy) { setTo(a * sx, b * sy, c * sx, d * sy, tx * sx, ty * sy); }
  void setTo(double a, double b, double c, double d, double tx, double ty) {
    this->a = a;
    this->b = b;
    this->c = c;
    this->d = d;
    this->tx = tx;
    this->ty = ty;
  }
  Ref<Point> transformPoint(Point* point) const;
  void translate(double dx, double dy) {
    tx += dx;
    ty += dy;
  }
  String toString() override;

  HIDDEN double pointX(double x, double y) const { return a * x + c * y + tx; }
  HIDDEN double pointY(double x, double y) const { return b * x + d * y + ty; }
};

}  // namespace openfl::geom
