// Affine transform in 3D: scale, rotation and position. Coordinates are left-handed: x points right, y up, z away from
// the viewer.
#pragma once

#include <array>

namespace away3d::core::math {

using Vector = std::array<float, 3>;

struct Affine {
  // The last column is the position.
  float rows[3][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}};

  // "turn" contains Euler angles in degrees: rotates about x first, then y, then z.
  static Affine fromAngles(const Vector& at, const Vector& turn, const Vector& scale);
  // "turn" is a quaternion: x, y, z, w.
  static Affine fromQuaternion(std::array<float, 4> turn, const Vector& at = {}, const Vector& scale = {1, 1, 1});
  std::array<float, 4> quaternion(Vector& scale) const;
  void split(Vector& at, Vector& turn, Vector& scale) const;

  Vector position() const { return {rows[0][3], rows[1][3], rows[2][3]}; }
  Vector point(const Vector& at) const;
  Vector direction(const Vector& to) const;
  // Transforms a surface normal, by the cofactor matrix. The result isn't normalized.
  Vector normal(const Vector& to) const;
  // Combines two transforms: applies "inner" first, then this transform.
  Affine operator*(const Affine& inner) const;
  Affine inverse() const;  // the identity if there is no inverse
};

float dot(const Vector& a, const Vector& b);
Vector cross(const Vector& a, const Vector& b);
Vector unit(const Vector& a);  // normalized; {0, 1, 0} if the length is 0

}  // namespace away3d::core::math
