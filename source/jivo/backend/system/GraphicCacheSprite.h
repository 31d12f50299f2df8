// Keeps pictures loaded as long as it lives, and draws each new one once where nobody sees it: the picture
// is on the graphics card before something that shows it is late for the frame.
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
