/*
 * Does the vector and matrix arithmetic for placing objects, cameras and bones. Matrices act on
 * column vectors, with an implied fourth row of 0, 0, 0, 1. fromAngles() and split() must agree on
 * the order of rotations, because quaternion() and the scene objects go from one form to the other
 * through split().
 */
#include "away3d/core/math/Affine.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace away3d::core::math {

constexpr float kDegree = std::numbers::pi_v<float> / 180;

float dot(const Vector& a, const Vector& b) { return a[0] * b[0] + a[1] * b[1] + a[2] * b[2]; }
Vector cross(const Vector& a, const Vector& b) {
  return {a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]};
}
Vector unit(const Vector& a) {
  const float length = std::sqrt(dot(a, a));
  return length > 0 ? Vector{a[0] / length, a[1] / length, a[2] / length} : Vector{0, 1, 0};
}

// Multiplies out Rz * Ry * Rx * scale, so each column is a rotated axis times its scale, which
// split() relies on. A turn of 90 degrees about y sends the x axis to (0, 0, -1).
Affine Affine::fromAngles(const Vector& at, const Vector& turn, const Vector& scale) {
  const float sx = std::sin(turn[0] * kDegree), cx = std::cos(turn[0] * kDegree);
  const float sy = std::sin(turn[1] * kDegree), cy = std::cos(turn[1] * kDegree);
  const float sz = std::sin(turn[2] * kDegree), cz = std::cos(turn[2] * kDegree);
  const auto [x, y, z] = scale;
  return {{{cz * cy * x, (cz * sy * sx - sz * cx) * y, (cz * sy * cx + sz * sx) * z, at[0]},
           {sz * cy * x, (sz * sy * sx + cz * cx) * y, (sz * sy * cx - cz * sx) * z, at[1]},
           {-sy * x, cy * sx * y, cy * cx * z, at[2]}}};
}

Affine Affine::fromQuaternion(std::array<float, 4> q, const Vector& at, const Vector& scale) {
  const float length = std::sqrt(q[0] * q[0] + q[1] * q[1] + q[2] * q[2] + q[3] * q[3]);
  // A quaternion of length 0 becomes 0, 0, 0, 1, which is no rotation: the comparison of addresses
  // yields 1 for w alone.
  for (float& part : q) part = length > 0 ? part / length : &part == &q[3];
  const auto [x, y, z, w] = q;
  const float rows[3][3] = {{1 - 2 * (y * y + z * z), 2 * (x * y - z * w), 2 * (x * z + y * w)},
                            {2 * (x * y + z * w), 1 - 2 * (x * x + z * z), 2 * (y * z - x * w)},
                            {2 * (x * z - y * w), 2 * (y * z + x * w), 1 - 2 * (x * x + y * y)}};
  Affine result;
  for (int i = 0; i < 3; ++i) {
    for (int j = 0; j < 3; ++j) result.rows[i][j] = rows[i][j] * scale[j];
    result.rows[i][3] = at[i];
  }
  return result;
}

std::array<float, 4> Affine::quaternion(Vector& scale) const {
  Vector at, turn;
  split(at, turn, scale);
  // Quaternions are built from half angles. Taking them from split() keeps scale and mirroring out
  // of the rotation.
  const auto half = [&](int i) { return std::pair{std::sin(turn[i] * kDegree / 2), std::cos(turn[i] * kDegree / 2)}; };
  const auto [sx, cx] = half(0);
  const auto [sy, cy] = half(1);
  const auto [sz, cz] = half(2);
  return {sx * cy * cz - cx * sy * sz, cx * sy * cz + sx * cy * sz, cx * cy * sz - sx * sy * cz,
          cx * cy * cz + sx * sy * sz};
}

void Affine::split(Vector& at, Vector& turn, Vector& scale) const {
  at = position();
  Vector columns[3];
  for (int i = 0; i < 3; ++i) {
    columns[i] = {rows[0][i], rows[1][i], rows[2][i]};
    scale[i] = std::sqrt(dot(columns[i], columns[i]));
  }
  // The mirroring is assigned to x, whichever axis caused it: a scale of (1, -1, 1) comes back as
  // (-1, 1, 1) with a half turn about z.
  if (dot(cross(columns[0], columns[1]), columns[2]) < 0) scale[0] = -scale[0];  // negative determinant: mirrored
  // Element of the pure rotation. An axis scaled to 0 has lost its direction, so the identity's
  // column stands in and avoids 0 / 0.
  const auto part = [&](int row, int column) {
    return scale[column] == 0 ? (row == column ? 1.f : 0.f) : rows[row][column] / scale[column];
  };
  // Rounding can push the value slightly beyond 1, for which asin() would return NaN.
  const float sine = std::clamp(-part(2, 0), -1.f, 1.f);
  turn[1] = std::asin(sine) / kDegree;
  if (std::abs(sine) < 0.99999f) {
    turn[0] = std::atan2(part(2, 1), part(2, 2)) / kDegree;
    turn[2] = std::atan2(part(1, 0), part(0, 0)) / kDegree;
  } else {  // gimbal lock: x and z rotate about the same axis
    turn[0] = 0;
    // With x set to 0, these two elements are -sin z and cos z.
    turn[2] = std::atan2(-part(0, 1), part(1, 1)) / kDegree;
  }
}

Vector Affine::point(const Vector& at) const {
  const Vector to = direction(at);
  return {to[0] + rows[0][3], to[1] + rows[1][3], to[2] + rows[2][3]};
}

Vector Affine::direction(const Vector& to) const {
  Vector result;
  for (int i = 0; i < 3; ++i) result[i] = rows[i][0] * to[0] + rows[i][1] * to[1] + rows[i][2] * to[2];
  return result;
}

// Normals need the cofactors to stay perpendicular under uneven scale: with a scale of (2, 1, 1),
// (1, 1, 0) becomes (1, 2, 0). There is no division, so a scale of 0 is no obstacle.
Vector Affine::normal(const Vector& to) const {
  const Vector x{rows[0][0], rows[0][1], rows[0][2]}, y{rows[1][0], rows[1][1], rows[1][2]},
      z{rows[2][0], rows[2][1], rows[2][2]};
  return {dot(cross(y, z), to), dot(cross(z, x), to), dot(cross(x, y), to)};
}

Affine Affine::operator*(const Affine& inner) const {
  Affine result;
  for (int i = 0; i < 3; ++i)
    for (int j = 0; j < 4; ++j) {
      // The outer position is added in the last column alone, where inner's implied 1 multiplies
      // it.
      result.rows[i][j] = j == 3 ? rows[i][3] : 0;
      for (int k = 0; k < 3; ++k) result.rows[i][j] += rows[i][k] * inner.rows[k][j];
    }
  return result;
}

Affine Affine::inverse() const {
  const Vector x{rows[0][0], rows[0][1], rows[0][2]}, y{rows[1][0], rows[1][1], rows[1][2]},
      z{rows[2][0], rows[2][1], rows[2][2]};
  const Vector columns[] = {cross(y, z), cross(z, x), cross(x, y)};
  // The determinant, from the first cofactors and the first row. 0 means that an axis has
  // collapsed.
  const float size = dot(columns[0], x);
  if (size == 0 || !std::isfinite(size)) return {};
  Affine result;
  for (int i = 0; i < 3; ++i)
    for (int j = 0; j < 3; ++j) result.rows[i][j] = columns[j][i] / size;
  // Undoing "rotate, then move" means moving back first, so the old position must pass through the
  // inverted 3 x 3 part.
  const Vector back = result.direction(position());
  for (int i = 0; i < 3; ++i) result.rows[i][3] = -back[i];
  return result;
}

}  // namespace away3d::core::math
