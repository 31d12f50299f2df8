/*
 * Finishes a submesh once its data is complete: finds the centre of its bounding box, by which the
 * renderer sorts transparent submeshes, and derives missing normals from the triangles.
 */
#include "away3d/core/base/Geometry.h"

#include <algorithm>

namespace away3d::core::base {

void Shape::complete(bool hasNormals) {
  if (vertices.empty()) return;
  math::Vector least = vertices[0].position, most = least;
  for (const Vertex& vertex : vertices)
    for (int i = 0; i < 3; ++i) {
      least[i] = std::min(least[i], vertex.position[i]);
      most[i] = std::max(most[i], vertex.position[i]);
    }
  for (int i = 0; i < 3; ++i) middle[i] = (least[i] + most[i]) / 2;
  if (hasNormals) return;
  // Skips lines, and an incomplete triangle at the end.
  for (size_t i = 0; !lines && i + 2 < indices.size(); i += 3) {
    Vertex* const all[] = {&vertices[indices[i]], &vertices[indices[i + 1]], &vertices[indices[i + 2]]};
    math::Vector sides[2];
    for (int side : {0, 1})
      for (int j = 0; j < 3; ++j) sides[side][j] = all[side + 1]->position[j] - all[0]->position[j];
    const math::Vector normal = math::cross(sides[0], sides[1]);  // not normalized, so that large triangles weigh more
    for (Vertex* vertex : all)
      for (int j = 0; j < 3; ++j) vertex->normal[j] += normal[j];
  }
  // Vertices without a triangle, such as those of lines, have a zero sum and get {0, 1, 0}.
  for (Vertex& vertex : vertices) vertex.normal = math::unit(vertex.normal);
}

}  // namespace away3d::core::base
