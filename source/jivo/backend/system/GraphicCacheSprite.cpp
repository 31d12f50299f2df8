/*
 * Takes a use of each graphic when it is cached and gives it back in destroy(). cacheGraphic()
 * puts the graphic in two lists: one for this bookkeeping, one as a queue for drawing. draw()
 * empties only the queue.
 */
#include "jivo/backend/system/GraphicCacheSprite.h"

#include "flixel/FlxG.h"

namespace jivo::backend::system {

using flixel::FlxG;
using flixel::graphics::FlxGraphic;

void GraphicCacheSprite::construct() {
  nonRenderedCachedGraphics = Array<Ref<FlxGraphic>>::make();
  cachedGraphics = Array<Ref<FlxGraphic>>::make();
  FlxSprite::construct();
  alpha = 0.00001;  // with 0, nothing would be drawn, and no texture uploaded
}

void GraphicCacheSprite::cache(const String& path) { cacheGraphic(FlxG::bitmap->add(path)); }

void GraphicCacheSprite::cacheGraphic(const Ref<FlxGraphic>& graphic) {
  if (!graphic) return;
  graphic->useCount = graphic->useCount + 1;
  graphic->destroyOnNoUse = false;
  cachedGraphics.push(graphic);
  nonRenderedCachedGraphics.push(graphic);
}

void GraphicCacheSprite::draw() {
  // Without a camera the queue stays as it is and waits for a later draw().
  while (FlxG::camera && !nonRenderedCachedGraphics.isEmpty()) {
    loadGraphic(nonRenderedCachedGraphics.shift());
    drawComplex(FlxG::camera);
  }
}

void GraphicCacheSprite::destroy() {
  // A graphic that was cached twice is listed twice, so its use count falls as often as it rose.
  for (const Ref<FlxGraphic>& graphic : cachedGraphics) {
    graphic->destroyOnNoUse = true;
    graphic->useCount = graphic->useCount - 1;
  }
  cachedGraphics = nonRenderedCachedGraphics = Array<Ref<FlxGraphic>>::make();
  graphic = nullptr;
  FlxSprite::destroy();
}

}  // namespace jivo::backend::system
