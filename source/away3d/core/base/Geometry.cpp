#include "away3d/core/base/Geometry.h"

#include <algorithm>

namespace away3d::core::base {

void Shape::complete(bool hasNormals) {
  if (corners.empty()) return;
  math::Vector least = corners[0].place, most = least;
  for (const Vertex& corner : corners)
    for (int i = 0; i < 3; ++i) {
      least[i] = std::min(least[i], corner.place[i]);
      most[i] = std::max(most[i], corner.place[i]);
    }
  for (int i = 0; i < 3; ++i) middle[i] = (least[i] + most[i]) / 2;
  if (hasNormals) return;
  for (size_t i = 0; !lines && i + 2 < indices.size(); i += 3) {
    Vertex* const all[] = {&corners[indices[i]], &corners[indices[i + 1]], &corners[indices[i + 2]]};
    math::Vector sides[2];
    for (int side : {0, 1})
      for (int j = 0; j < 3; ++j) sides[side][j] = all[side + 1]->place[j] - all[0]->place[j];
    const math::Vector normal = math::cross(sides[0], sides[1]);  // longer for larger triangles, which count more
    for (Vertex* corner : all)
      for (int j = 0; j < 3; ++j) corner->normal[j] += normal[j];
  }
  for (Vertex& corner : corners) corner.normal = math::unit(corner.normal);
}

}  // namespace away3d::core::base
