/*
 * Sets the color and opacity of a material at construction, opaque light gray by default.
 */
#pragma once

#include "away3d/materials/MaterialBase.h"

namespace away3d::materials {

class ColorMaterial : public MaterialBase {
 public:
  void construct(int color = 0xcccccc, double alpha = 1) {
    this->color = color;
    this->alpha = alpha;
  }
};

}  // namespace away3d::materials
