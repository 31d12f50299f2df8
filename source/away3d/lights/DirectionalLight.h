#pragma once

#include "away3d/lights/LightBase.h"

namespace away3d::lights {

// A sun: shines in the same direction everywhere.
class DirectionalLight : public LightBase {
 public:
  void construct(double xDir = 0, double yDir = -1, double zDir = 1) {
    direction_ = {static_cast<float>(xDir), static_cast<float>(yDir), static_cast<float>(zDir)};
  }
  HIDDEN const core::math::Vector* direction() override { return &direction_; }

 private:
  core::math::Vector direction_;
};

}  // namespace away3d::lights
