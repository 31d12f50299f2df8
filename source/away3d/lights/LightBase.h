#pragma once

#include "away3d/containers/ObjectContainer3D.h"

namespace away3d::lights {

// Lights everything in its scene. Only the first eight lights of a scene are used.
class LightBase : public containers::ObjectContainer3D {
 public:
  int color = 0xffffff;
  double diffuse = 1;    // strength on surfaces that face the light
  double ambient = 0.3;  // strength on every surface
  String get_assetType() override { return "light"_s; }
  // Direction in the light's local coordinates; null if the light shines in all directions.
  HIDDEN virtual const core::math::Vector* direction() { return nullptr; }
};

}  // namespace away3d::lights
