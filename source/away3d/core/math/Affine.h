// Where something stands in space: turned, scaled, moved. x points right, y up, z away from the viewer.
#pragma once

#include <array>

namespace away3d::core::math {

using Vector = std::array<float, 3>;

struct Affine {
  // One row for each part of a point; the last column is the place.
  float rows[3][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}};

  // Turned by degrees about x first, then y, then z.
  static Affine of(const Vector& place, const Vector& turn, const Vector& scale);
  // By a quaternion: x, y, z, w.
  static Affine turned(std::array<float, 4> turn, const Vector& place = {}, const Vector& scale = {1, 1, 1});
  std::array<float, 4> quaternion(Vector& scale) const;
  void split(Vector& place, Vector& turn, Vector& scale) const;

  Vector place() const { return {rows[0][3], rows[1][3], rows[2][3]}; }
  Vector point(const Vector& at) const;
  Vector direction(const Vector& to) const;
  // For what stands square on a surface.
  Vector normal(const Vector& to) const;
  // First the other one, then this.
  Affine operator*(const Affine& inner) const;
  Affine inverse() const;  // the identity when it flattens everything
};

float dot(const Vector& a, const Vector& b);
Vector cross(const Vector& a, const Vector& b);
Vector unit(const Vector& a);  // of none the way up

}  // namespace away3d::core::math
