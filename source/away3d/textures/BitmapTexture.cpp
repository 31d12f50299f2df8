/*
 * Connects a bitmap to materials: its pixels tell whether blending is needed, and its OpenGL
 * texture is bound with mipmaps that are rebuilt only after the texture's version has changed.
 */
#include "away3d/textures/BitmapTexture.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "openfl/display/BitmapData.h"
#include "openfl/renderer/Texture.h"

namespace away3d::textures {

void BitmapTexture::construct(const Ref<openfl::display::BitmapData>& bitmap) { bitmapData = bitmap; }

bool BitmapTexture::isTransparent() {
  if (!bitmapData || !bitmapData->readable) return false;
  const uint32_t* const pixels = bitmapData->pixels();
  if (!pixels) return false;
  // Alpha is the top byte, so 0x80ffffff counts as transparent and 0xff000000 doesn't.
  return std::any_of(pixels, pixels + static_cast<size_t>(bitmapData->width) * bitmapData->height,
                     [](uint32_t color) { return color < 0xff000000; });
}

unsigned BitmapTexture::bindWithMipmaps() {
  const openfl::renderer::Texture* const texture = bitmapData ? bitmapData->texture() : nullptr;
  if (!texture) return 0;
  glBindTexture(GL_TEXTURE_2D, texture->name());
  if (mipmapVersion_ != texture->version()) {
    mipmapVersion_ = texture->version();
    // Must come first, because glGenerateMipmap() makes no levels above this maximum.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 1000);
    glGenerateMipmap(GL_TEXTURE_2D);
  }
  return texture->name();
}

}  // namespace away3d::textures
