#pragma once

#include "away3d/textures/BitmapTexture.h"

namespace away3d::utils {

struct Cast : Abstract {
  // Converts a BitmapData to a texture. If "data" is already a BitmapTexture, returns it unchanged.
  static Ref<textures::BitmapTexture> bitmapTexture(const Value& data);
};

}  // namespace away3d::utils
