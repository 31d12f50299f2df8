// Vertices and triangles of a mesh. Several meshes may share one geometry.
#pragma once

#include <cstdint>
#include <vector>

#include "away3d/core/math/Affine.h"
#include "away3d/core/render/Handle.h"
#include "away3d/library/assets/IAsset.h"

namespace away3d::core::base {

struct Vertex {
  math::Vector position{}, normal{};
  float u = 0, v = 0;  // texture coordinates, 0..1 from the top left
};

// Bones that move a vertex (indices into Shape::bones), and their weights (65535 means 1.0).
struct SkinWeights {
  uint16_t bones[4] = {}, weights[4] = {};
};

// Submesh: part of a geometry that has one material.
struct Shape {
  std::vector<Vertex> vertices;  // for vertex animation: the vertices of all poses, one pose after the other
  std::vector<uint32_t> indices;
  std::vector<SkinWeights> skinWeights;  // one for each vertex, or empty
  struct Bone {
    int joint;
    math::Affine shapeToJoint;
  };
  std::vector<Bone> bones;
  int poses = 1;
  bool lines = false;  // the indices form lines (two each), not triangles

  size_t vertexCount() const { return vertices.size() / poses; }
  // Computes "middle", the centre of the bounding box. If "hasNormals" is false, also computes the normals: smooth ones
  // where triangles share a vertex. Must be called when vertices and indices are complete.
  void complete(bool hasNormals);
  math::Vector middle{};

  render::Handle vertexBuffer, indexBuffer, skinBuffer;  // created when first drawn
};

class Geometry : public library::assets::IAsset {
 public:
  String get_assetType() override { return "geometry"_s; }
  HIDDEN std::vector<Shape> shapes;
};

}  // namespace away3d::core::base
