// Preloads graphics: keeps them loaded until it is destroyed, and draws each new one once, almost transparent. That
// uploads the texture to the GPU in advance, so that the first sprite that shows it doesn't cause a long frame.
#pragma once

#include "flixel/FlxSprite.h"

namespace jivo::backend::system {

class GraphicCacheSprite : public flixel::FlxSprite {
 public:
  void construct();

  Array<Ref<flixel::graphics::FlxGraphic>> cachedGraphics;
  Array<Ref<flixel::graphics::FlxGraphic>> nonRenderedCachedGraphics;

  void destroy() override;
  void draw() override;
  virtual void cache(const String& path);
  virtual void cacheGraphic(const Ref<flixel::graphics::FlxGraphic>& graphic);
};

}  // namespace jivo::backend::system
