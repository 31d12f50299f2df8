#pragma once

#include "away3d/library/assets/IAsset.h"

namespace openfl::display {
class BitmapData;
}

namespace away3d::textures {

// Texture of a material. Later changes of the bitmap are shown, too.
class BitmapTexture : public library::assets::IAsset {
 public:
  Ref<openfl::display::BitmapData> bitmapData;

  void construct(const Ref<openfl::display::BitmapData>& bitmapData);
  String get_assetType() override { return "texture"_s; }

  // Whether at least one pixel isn't opaque.
  HIDDEN bool isTransparent();
  // Updates the texture's mipmaps, binds the texture and returns its OpenGL name; 0 if there is no texture.
  HIDDEN unsigned bindWithMipmaps();

 private:
  uint64_t mipmapVersion_ = 0;  // version of the texture that the mipmaps belong to
};

}  // namespace away3d::textures
