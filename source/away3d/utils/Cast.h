#pragma once

#include "away3d/textures/BitmapTexture.h"

namespace away3d::utils {

struct Cast : Abstract {
  // Of a bitmap; a texture stays what it is.
  static Ref<textures::BitmapTexture> bitmapTexture(const Value& data);
};

}  // namespace away3d::utils
