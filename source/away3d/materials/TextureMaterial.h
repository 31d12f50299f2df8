/*
 * Sets up a material that shows a texture.
 */
#pragma once

#include "away3d/materials/MaterialBase.h"
#include "away3d/textures/BitmapTexture.h"

namespace away3d::materials {

class TextureMaterial : public MaterialBase {
 public:
  void construct(const Ref<textures::BitmapTexture>& texture = nullptr, bool smooth = true, bool repeat = true) {
    this->texture = texture;
    this->smooth = smooth;
    this->repeat = repeat;
    // Decided only once: pixels that become transparent later don't turn blending on.
    alphaBlending = texture && texture->isTransparent();
  }
};

}  // namespace away3d::materials
