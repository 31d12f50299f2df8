#pragma once

#include "away3d/library/assets/IAsset.h"

namespace away3d::textures {
class BitmapTexture;
}

namespace away3d::materials {

// What the surface of meshes looks like, from both sides.
class MaterialBase : public library::assets::IAsset {
 public:
  int color = 0xffffff;  // multiplied onto the texture, if there is one
  double alpha = 1;
  Ref<textures::BitmapTexture> texture;
  bool smooth = true;
  bool repeat = true;          // coordinates beyond the picture start it anew
  bool alphaBlending = false;  // drawn after all others, for what shines through
  double alphaThreshold = 0;   // what isn't more opaque than that is left out
  String get_assetType() override { return "material"_s; }
};

}  // namespace away3d::materials
