/*
 * Lets callers pass either a texture or a bitmap; each bitmap conversion makes a new texture
 * object, and other values raise an error.
 */
#include "away3d/utils/Cast.h"

#include "openfl/display/BitmapData.h"

namespace away3d::utils {

using textures::BitmapTexture;

Ref<BitmapTexture> Cast::bitmapTexture(const Value& data) {
  if (const auto texture = data.to<Ref<BitmapTexture>>()) return texture;
  const auto bitmap = data.to<Ref<openfl::display::BitmapData>>();
  if (!bitmap) throwError("Can't make a texture of this");
  return make<BitmapTexture>(bitmap);
}

}  // namespace away3d::utils
