/*
 * Combines a filter's result with the original image by drawing one texture onto the other with a
 * blend mode. This changes at least one of the textures, except for Join::None.
 */
#include "openfl/filters/BitmapFilter.h"

#include "openfl/renderer/Renderer.h"

namespace openfl::filters {

bool BitmapFilter::unite(renderer::Renderer& renderer, Join join, renderer::Texture& original,
                         renderer::Texture& made) {
  using renderer::BlendMode;
  // Draws "from" at its own size into the top left corner of "to", so both textures must have the
  // same origin.
  const auto draw = [&](renderer::Texture& from, renderer::Texture& to, BlendMode blend) {
    renderer.pushTarget(to);
    renderer.drawQuad({.texture = &from, .blend = blend}, {},
                      {0, 0, static_cast<float>(from.width()), static_cast<float>(from.height())});
    renderer.popTarget();
  };
  switch (join) {
    case Join::None: break;
    case Join::Over: draw(original, made, BlendMode::normal); break;
    case Join::Without: draw(original, made, BlendMode::erase); break;
    case Join::Within: draw(original, made, BlendMode::alpha); break;
    case Join::Under:
      // First cuts the result down to the shape of the original, then draws it on top. The second
      // step writes to "original", hence the return value true.
      draw(original, made, BlendMode::alpha);
      draw(made, original, BlendMode::normal);
      return true;
  }
  return false;
}

}  // namespace openfl::filters
