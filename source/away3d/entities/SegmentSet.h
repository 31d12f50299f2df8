#pragma once

#include "away3d/entities/Mesh.h"

namespace away3d::entities {

// Mesh that consists of lines instead of triangles.
class SegmentSet : public Mesh {
 public:
  String get_assetType() override { return "segmentSet"_s; }
};

}  // namespace away3d::entities
