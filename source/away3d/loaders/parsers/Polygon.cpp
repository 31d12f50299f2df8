#include "away3d/loaders/parsers/Polygon.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

namespace away3d::loaders::parsers {

using core::base::Shape;
using core::math::Vector;

namespace {

using Point = std::array<double, 2>;  // projected to a plane, seen from the front

// Positive if the path from a to b to c turns left.
double turn(const Point& a, const Point& b, const Point& c) {
  return (b[0] - a[0]) * (c[1] - a[1]) - (b[1] - a[1]) * (c[0] - a[0]);
}

// Returns whether the corner can be cut off as a triangle: it is convex, and no other vertex is inside that triangle.
bool isEar(const std::vector<Point>& places, size_t before, size_t corner, size_t next) {
  const Point &a = places[before], &b = places[corner], &c = places[next];
  return turn(a, b, c) > 0 && std::none_of(places.begin(), places.end(), [&](const Point& p) {
           // A duplicate of a corner doesn't count as inside: the seam to a hole contains each vertex twice.
           if (p == a || p == b || p == c) return false;
           return turn(a, b, p) >= 0 && turn(b, c, p) >= 0 && turn(c, a, p) >= 0;
         });
}

}  // namespace

void addPolygon(Shape& shape, std::span<const uint32_t> corners) {
  const auto side = [&](size_t to) {
    const Vector &a = shape.vertices[corners[0]].position, &b = shape.vertices[corners[to]].position;
    return Vector{b[0] - a[0], b[1] - a[1], b[2] - a[2]};
  };
  Vector front{};
  for (size_t i = 2; i < corners.size(); ++i) {
    const Vector normal = core::math::cross(side(i - 1), side(i));
    for (int j = 0; j < 3; ++j) front[j] += normal[j];
  }
  // Most polygons can be divided into a triangle fan around their first vertex. This works if no triangle of the fan is
  // reversed.
  const float least = -1e-4f * core::math::dot(front, front);
  bool isFan = true;
  for (size_t i = 2; i < corners.size() && isFan; ++i)
    isFan = core::math::dot(core::math::cross(side(i - 1), side(i)), front) >= least;
  for (size_t i = 2; i < corners.size() && isFan; ++i)
    shape.indices.insert(shape.indices.end(), {corners[0], corners[i - 1], corners[i]});
  if (isFan) return;

  // Other polygons are triangulated by ear clipping, projected along the axis that shows the largest area.
  const auto shown = [&](int axis) { return std::abs(front[axis]); };
  const int axis = shown(0) > std::max(shown(1), shown(2)) ? 0 : shown(1) > shown(2) ? 1 : 2;
  std::vector<Point> places;
  for (const uint32_t corner : corners) {
    const Vector& place = shape.vertices[corner].position;
    places.push_back({place[(axis + 1) % 3], place[(axis + 2) % 3]});
    if (front[axis] < 0) std::swap(places.back()[0], places.back()[1]);
  }
  std::vector<uint32_t> left(corners.begin(), corners.end());
  size_t stepsLeft = 100'000'000;  // limits the time for a malicious polygon to about a second
  for (size_t i = 0, tried = 0; left.size() > 2;) {
    const size_t count = left.size(), before = (i + count - 1) % count, next = (i + 1) % count;
    stepsLeft -= std::min(stepsLeft, count);
    if (stepsLeft && tried < count && !isEar(places, before, i, next)) {
      ++tried;
      i = next;
      continue;
    }
    shape.indices.insert(shape.indices.end(), {left[before], left[i], left[next]});
    left.erase(left.begin() + static_cast<std::ptrdiff_t>(i));
    places.erase(places.begin() + static_cast<std::ptrdiff_t>(i));
    i = (i + count - 2) % (count - 1);
    tried = 0;
  }
}

}  // namespace away3d::loaders::parsers
