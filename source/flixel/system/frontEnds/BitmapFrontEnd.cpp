/*
 * Keeps graphics under string keys so that they can be shared, and decides when they are
 * destroyed. Removal runs through remove(), which takes a graphic out of the cache and then
 * destroys it; the bulk functions differ only in the test that they give to removeAll(). A state
 * switch has a fixed order: markForDestruction() marks the graphics, get() clears the mark of
 * those that the new state asks for, and clearCache() removes the unused ones still marked.
 */
#include "flixel/system/frontEnds/BitmapFrontEnd.h"

#include "flixel/FlxG.h"
#include "flixel/graphics/frames/FlxFramesCollection.h"
#include "flixel/system/FlxAssets.h"
#include "openfl/display/BitmapData.h"
#include "openfl/renderer/Texture.h"
#include "openfl/utils/Assets.h"

namespace flixel::system::frontEnds {

using graphics::frames::FlxFramesCollection;
using openfl::display::BitmapData;
using openfl::utils::Assets;

// Tries the object types in turn, then an asset key. A value of another kind gives null.
Ref<FlxGraphic> BitmapFrontEnd::add(const Value& graphic, bool unique, const String& key) {
  if (auto* known = objectAs<FlxGraphic>(graphic.object())) return FlxGraphic::fromGraphic(known, unique, key);
  if (auto* frames = objectAs<FlxFramesCollection>(graphic.object()))
    return FlxGraphic::fromFrames(frames, unique, key);
  if (auto* bitmap = objectAs<BitmapData>(graphic.object())) return FlxGraphic::fromBitmapData(bitmap, unique, key);
  return graphic.isString() ? FlxGraphic::fromAssetKey(graphic.toString(), unique, key) : nullptr;
}

Ref<FlxGraphic> BitmapFrontEnd::addGraphic(const Ref<FlxGraphic>& graphic) {
  // A graphic without a key is returned but not cached.
  if (graphic && graphic->key) _cache.set(graphic->key, graphic);
  return graphic;
}

Ref<FlxGraphic> BitmapFrontEnd::create(int width, int height, int color, bool unique, const String& key) {
  return FlxGraphic::fromRectangle(width, height, color, unique, key);
}

// Returns the cached graphic. During a state switch, also keeps the graphic for the new state: resets "mustDestroy",
// and requests the bitmap from the asset cache. After the switch, the asset cache removes all bitmaps that weren't
// requested, together with their graphics.
Ref<FlxGraphic> BitmapFrontEnd::get(const String& key) {
  Ref<FlxGraphic> graphic = key ? _cache.get(key) : nullptr;
  if (!graphic || graphic->isDestroyed) return nullptr;
  if (graphic->mustDestroy && Assets::cache && Assets::cache->hasBitmapData(key)) Assets::cache->getBitmapData(key);
  graphic->mustDestroy = false;
  return graphic;
}

bool BitmapFrontEnd::checkCache(const String& key) { return key && _cache.exists(key); }

String BitmapFrontEnd::findKeyForBitmap(const Ref<BitmapData>& bitmap) {
  for (auto [key, graphic] : _cache)
    if (graphic->bitmap.value.get() == bitmap.get()) return key;
  return nullptr;
}

String BitmapFrontEnd::getUniqueKey(const String& baseKey) {
  String base = baseKey ? baseKey : "pixels"_s;
  if (!checkCache(base)) return base;
  String key;
  // The counter is shared by all base keys and never goes back. If "pixels" is taken and the
  // counter is 0, the first candidate is "pixels1"; a different base key would then continue with
  // 2.
  do key = base + Value(++lastUniqueKey_).toString();
  while (checkCache(key));
  return key;
}

String BitmapFrontEnd::generateKey(const String& systemKey, const String& userKey, bool unique) {
  String key = userKey ? userKey : systemKey;
  // The user's key takes precedence over the system's. With neither, even a call that doesn't ask
  // for a unique key gets one, built from "pixels".
  return unique || !key ? getUniqueKey(key) : key;
}

void BitmapFrontEnd::remove(const Ref<FlxGraphic>& graphic) {
  if (!graphic) return;
  Ref<FlxGraphic> held(graphic);  // the argument may be a reference into the cache, which removeKey() changes
  // Another graphic may by now be cached under the same key; its entry must stay, so the key is
  // removed only if it leads to this very graphic.
  if (held->key && _cache.get(held->key).get() == held.get()) removeKey(held->key);
  held->destroy();
}

void BitmapFrontEnd::removeByKey(const String& key) {
  if (checkCache(key)) remove(_cache.get(key));
}

void BitmapFrontEnd::removeKey(const String& key) {
  if (!key) return;
  if (Assets::cache) Assets::cache->removeBitmapData(key);
  _cache.remove(key);
}

void BitmapFrontEnd::removeIfNoUse(const Ref<FlxGraphic>& graphic) {
  if (graphic && graphic->useCount <= 0 && !graphic->persist) remove(graphic);
}

template <class Test>
void BitmapFrontEnd::removeAll(Test goes) {
  // Collects the graphics first, because remove() changes the map, which must not happen while it
  // is iterated.
  std::vector<Ref<FlxGraphic>> gone;
  for (auto [key, graphic] : _cache)
    if (!graphic->persist && goes(*graphic)) gone.push_back(graphic);
  for (const Ref<FlxGraphic>& graphic : gone) remove(graphic);
}

// Removes unused graphics. After a state switch, keeps the graphics that the new state has loaded, even if no sprite
// uses them yet.
void BitmapFrontEnd::clearCache() {
  removeAll([&](FlxGraphic& graphic) {
    // The mark counts only during a switch. At other times it is enough that a graphic is unused
    // and may be destroyed when unused.
    return graphic.useCount <= 0 && graphic.destroyOnNoUse && (graphic.mustDestroy || !switching_);
  });
  switching_ = false;
  // Survivors start without a mark, so get() doesn't request their bitmaps again until the next
  // switch.
  for (auto [key, graphic] : _cache) graphic->mustDestroy = false;
}

void BitmapFrontEnd::clearUnused() {
  // Unlike clearCache(), this ignores "destroyOnNoUse" and the marks of a switch.
  removeAll([](FlxGraphic& graphic) { return graphic.useCount <= 0; });
}

void BitmapFrontEnd::reset() {
  removeAll([](FlxGraphic&) { return true; });
}

void BitmapFrontEnd::markForDestruction() {
  switching_ = true;
  for (auto [key, graphic] : _cache) graphic->mustDestroy = !graphic->persist;
}

void BitmapFrontEnd::onAssetsReload(const Value&) {
  // Swaps the bitmap inside the existing graphic, so whoever holds the graphic sees the new image.
  // If the asset can't be loaded, the old bitmap stays.
  for (auto [key, graphic] : _cache)
    if (graphic->assetsKey)
      if (Ref<BitmapData> bitmap = FlxAssets::getBitmapData(graphic->assetsKey)) graphic->bitmap = bitmap;
}

int BitmapFrontEnd::get_maxTextureSize() { return openfl::renderer::Texture::maxSize(); }

Ref<FlxGraphic> BitmapFrontEnd::get_whitePixel() {
  // "persist" protects the pixel from the bulk functions, but a direct remove() can still destroy
  // it, so it is made again when needed. The color -1 has all bits set, which is opaque white.
  if (!whitePixel_ || whitePixel_->isDestroyed) {
    whitePixel_ = FlxGraphic::fromRectangle(1, 1, -1, true, "whitePixel");
    whitePixel_->persist = true;
  }
  return whitePixel_;
}

}  // namespace flixel::system::frontEnds
