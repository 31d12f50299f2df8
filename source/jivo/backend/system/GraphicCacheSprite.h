// Preloads graphics, and keeps them loaded until this sprite is destroyed. Each new graphic is drawn once, almost
// transparent: that uploads the texture to the GPU in advance, so that the first sprite that shows the graphic doesn't
// cause a long frame.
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
