#pragma once

#include "away3d/containers/ObjectContainer3D.h"

namespace away3d::cameras {

// Camera that looks along its own z axis. The vertical field of view is 60 degrees: at a distance of 1000 units, a
// height of about 1150 units is visible.
class Camera3D : public containers::ObjectContainer3D {
 public:
  void construct() { z = -1000; }
  String get_assetType() override { return "camera"_s; }
};

}  // namespace away3d::cameras
