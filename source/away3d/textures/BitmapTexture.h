#pragma once

#include "away3d/library/assets/IAsset.h"

namespace openfl::display {
class BitmapData;
}

namespace away3d::textures {

// A picture for the surface of meshes. What is painted on the bitmap later is seen as well.
class BitmapTexture : public library::assets::IAsset {
 public:
  Ref<openfl::display::BitmapData> bitmapData;

  void construct(const Ref<openfl::display::BitmapData>& bitmapData);
  String get_assetType() override { return "texture"_s; }

  // Whether something shines through it.
  HIDDEN bool isTransparent();
  // In OpenGL, with smaller copies for what is far away; 0 when it can't be there.
  HIDDEN unsigned bindWithMipmaps();

 private:
  uint64_t shrunk_ = 0;  // of which version of the texture the copies are
};

}  // namespace away3d::textures
