#pragma once

#include "away3d/containers/ObjectContainer3D.h"

namespace away3d::lights {

// Shines on everything in its scene; up to eight do at a time.
class LightBase : public containers::ObjectContainer3D {
 public:
  int color = 0xffffff;
  double diffuse = 1;    // its strength on what faces it
  double ambient = 0.3;  // and everywhere
  String get_assetType() override { return "light"_s; }
  // Where it shines to at its own place; null from there to all sides.
  HIDDEN virtual const core::math::Vector* direction() { return nullptr; }
};

}  // namespace away3d::lights
