// The triangles of meshes. One may serve many of them.
#pragma once

#include <cstdint>
#include <vector>

#include "away3d/core/math/Affine.h"
#include "away3d/core/render/Handle.h"
#include "away3d/library/assets/IAsset.h"

namespace away3d::core::base {

struct Vertex {
  math::Vector place{}, normal{};
  float u = 0, v = 0;  // 0..1 over the picture, from its top left
};

// Which bones of its shape move a corner, and how much: out of 65535.
struct SkinWeights {
  uint16_t bones[4] = {}, weights[4] = {};
};

// A part of one material.
struct Shape {
  std::vector<Vertex> corners;  // with poses: all corners of the first, then of the next
  std::vector<uint32_t> indices;
  std::vector<SkinWeights> skinWeights;  // one for each corner, or none
  struct Bone {
    int joint;
    math::Affine from;  // from the shape to the joint
  };
  std::vector<Bone> bones;
  int poses = 1;
  bool lines = false;  // two indices each instead of three

  size_t vertexCount() const { return corners.size() / poses; }
  // Once all is read. Files that have no normals get some: smooth where triangles share a corner.
  void complete(bool hasNormals);
  math::Vector middle{};

  render::Handle vertexBuffer, indexBuffer, skinBuffer;  // once drawn
};

class Geometry : public library::assets::IAsset {
 public:
  String get_assetType() override { return "geometry"_s; }
  HIDDEN std::vector<Shape> shapes;
};

}  // namespace away3d::core::base
