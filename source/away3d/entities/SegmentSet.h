#pragma once

#include "away3d/entities/Mesh.h"

namespace away3d::entities {

// Lines of a model.
class SegmentSet : public Mesh {
 public:
  String get_assetType() override { return "segmentSet"_s; }
};

}  // namespace away3d::entities
