#pragma once

#include "away3d/textures/BitmapTexture.h"

namespace away3d::utils {

struct Cast : Abstract {
  // Creates a texture from a BitmapData; returns a BitmapTexture as it is.
  static Ref<textures::BitmapTexture> bitmapTexture(const Value& data);
};

}  // namespace away3d::utils
