#pragma once

#include "away3d/library/assets/IAsset.h"

namespace away3d::textures {
class BitmapTexture;
}

namespace away3d::materials {

// Material of a mesh. Always double-sided: there is no back-face culling.
class MaterialBase : public library::assets::IAsset {
 public:
  int color = 0xffffff;  // multiplied onto the texture, if there is one
  double alpha = 1;
  Ref<textures::BitmapTexture> texture;
  bool smooth = true;
  bool repeat = true;          // outside of texture coordinates 0..1: true tiles the texture, false stretches its edge
  bool alphaBlending = false;  // for transparent materials: drawn after all opaque ones
  double alphaThreshold = 0;   // alpha test: pixels with this alpha or less aren't drawn
  String get_assetType() override { return "material"_s; }
};

}  // namespace away3d::materials
