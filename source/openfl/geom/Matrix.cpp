/*
 * Does the arithmetic of the affine transform. Methods that replace all six fields compute the new
 * values as arguments of setTo(), so every value is still derived from the old fields before the
 * first one is overwritten. clone() and the two point methods return new objects and leave the
 * matrix as it is.
 */
#include "openfl/geom/Matrix.h"

#include <cmath>

namespace openfl::geom {

void Matrix::construct(double a, double b, double c, double d, double tx, double ty) { setTo(a, b, c, d, tx, ty); }

Ref<Matrix> Matrix::clone() const { return make<Matrix>(a, b, c, d, tx, ty); }

void Matrix::concat(Matrix* next) {
  const Matrix& m = *next;
  // The old translation is sent through next as a point: after a translation by 10, concatenating
  // a scale of 2 gives tx = 20.
  setTo(a * m.a + b * m.c, a * m.b + b * m.d, c * m.a + d * m.c, c * m.b + d * m.d, m.pointX(tx, ty), m.pointY(tx, ty));
}

void Matrix::copyFrom(Matrix* other) { setTo(other->a, other->b, other->c, other->d, other->tx, other->ty); }

void Matrix::createBox(double scaleX, double scaleY, double rotation, double tx, double ty) {
  const double cos = rotation == 0 ? 1 : std::cos(rotation), sin = rotation == 0 ? 0 : std::sin(rotation);
  // Equals a rotation, then the scale, then the translation. A quarter turn with scales 2 and 3
  // gives b = 3 and c = -2.
  setTo(cos * scaleX, sin * scaleY, -sin * scaleX, cos * scaleY, tx, ty);
}

void Matrix::createGradientBox(double width, double height, double rotation, double tx, double ty) {
  // The source square is centred on the origin, so the translation must go to the middle of the
  // box: tx = 10 and width = 200 give 110.
  createBox(width / 1638.4, height / 1638.4, rotation, tx + width / 2, ty + height / 2);
}

Ref<Point> Matrix::deltaTransformPoint(Point* point) const {
  // Leaves out tx and ty, as is right for a distance or direction, which has no place of its own.
  return make<Point>(a * point->x + c * point->y, b * point->x + d * point->y);
}

bool Matrix::equals(Matrix* other) const {
  return other && a == other->a && b == other->b && c == other->c && d == other->d && tx == other->tx &&
         ty == other->ty;
}

void Matrix::identity() { setTo(1, 0, 0, 1, 0, 0); }

Ref<Matrix> Matrix::invert() {
  const double norm = a * d - b * c;
  // The second test is true only for NaN, which would otherwise spread to all fields.
  if (norm == 0 || norm != norm) {
    setTo(0, 0, 0, 0, -tx, -ty);
  } else {
    const double na = d / norm, nb = -b / norm, nc = -c / norm, nd = a / norm;
    // The translation is undone in the inverted axes: a = 2 and tx = 10 give na = 0.5 and tx = -5,
    // so 3 goes to 16 and back to 3.
    setTo(na, nb, nc, nd, -(na * tx + nc * ty), -(nb * tx + nd * ty));
  }
  return this;
}

void Matrix::rotate(double theta) {
  const double cos = std::cos(theta), sin = std::sin(theta);
  setTo(a * cos - b * sin, a * sin + b * cos, c * cos - d * sin, c * sin + d * cos, tx * cos - ty * sin,
        tx * sin + ty * cos);
}

Ref<Point> Matrix::transformPoint(Point* point) const {
  return make<Point>(pointX(point->x, point->y), pointY(point->x, point->y));
}

String Matrix::toString() {
  const auto part = [](const char* name, double value) { return String(name) + Value(value).toString(); };
  return part("matrix(", a) + part(", ", b) + part(", ", c) + part(", ", d) + part(", ", tx) + part(", ", ty) + ")"_s;
}

}  // namespace openfl::geom
