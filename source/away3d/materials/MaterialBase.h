#pragma once

#include "away3d/library/assets/IAsset.h"

namespace away3d::textures {
class BitmapTexture;
}

namespace away3d::materials {

// Look of a mesh's surface, the same on both sides.
class MaterialBase : public library::assets::IAsset {
 public:
  int color = 0xffffff;  // multiplied onto the texture, if there is one
  double alpha = 1;
  Ref<textures::BitmapTexture> texture;
  bool smooth = true;
  bool repeat = true;          // tiles the texture outside of 0..1; false extends its edge
  bool alphaBlending = false;  // for transparent materials: drawn after all opaque ones
  double alphaThreshold = 0;   // pixels aren't drawn if their alpha is this or less
  String get_assetType() override { return "material"_s; }
};

}  // namespace away3d::materials
