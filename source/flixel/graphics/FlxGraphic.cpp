/*
 * Creates bitmaps that are shared under cache keys, and takes them out of the cache when nothing
 * uses them. The static functions turn their source into a key and give cached() a function that
 * makes the bitmap, so reading, cloning or drawing happens only if the cache has no match. The
 * setters of the use count and of destroyOnNoUse both end in checkUseCount, which decides on the
 * removal. A null bitmap is what marks a graphic as destroyed.
 */
#include "flixel/graphics/FlxGraphic.h"

#include "flixel/FlxG.h"
#include "flixel/graphics/frames/FlxImageFrame.h"
#include "flixel/system/FlxAssets.h"
#include "openfl/display/BitmapData.h"

namespace flixel::graphics {

using frames::FlxFrameCollectionType;
using frames::FlxFramesCollection;
using frames::FlxImageFrame;
using openfl::display::BitmapData;

void FlxGraphic::construct(const String& key, const Ref<BitmapData>& bitmap, Null<bool> persist) {
  this->key = key;
  // The default is read once, here: changing defaultPersist later doesn't affect existing
  // graphics.
  this->persist = persist.value_or(defaultPersist);
  // This map compares its keys by content, because each call of FlxFrameCollectionType::USER("X") creates a new object.
  frameCollections = decltype(frameCollections)(make<MapObject>(MapObject::Keys::Enum));
  frameCollectionTypes = Array<Ref<FlxFrameCollectionType>>::make();
  this->bitmap = bitmap;
}

namespace {

// Calls makeBitmap only on a cache miss. If it yields null, nothing is cached and the result is
// null. Without "cache" the new graphic is known to the caller alone.
template <class Make>
Ref<FlxGraphic> cached(const String& key, bool cache, Make makeBitmap) {
  if (cache)
    if (Ref<FlxGraphic> graphic = FlxG::bitmap->get(key)) return graphic;
  Ref<BitmapData> bitmap = makeBitmap();
  if (!bitmap) return nullptr;
  Ref<FlxGraphic> graphic = make<FlxGraphic>(key, bitmap);
  return cache ? FlxG::bitmap->addGraphic(graphic) : graphic;
}

}  // namespace

Ref<FlxGraphic> FlxGraphic::fromAssetKey(const String& source, bool unique, const String& key, bool cache) {
  Ref<FlxGraphic> graphic = cached(FlxG::bitmap->generateKey(source, key, unique), cache,
                                   [&] { return system::FlxAssets::getBitmapData(source); });
  if (!graphic) return nullptr;
  graphic->assetsKey = source;
  graphic->unique = unique;
  return graphic;
}

Ref<FlxGraphic> FlxGraphic::fromBitmapData(const Ref<BitmapData>& source, bool unique, const String& key, bool cache) {
  if (!source) return nullptr;
  // Without a key, a shared request first looks for the key under which this bitmap is already
  // cached, so wrapping the same bitmap twice gives one graphic. A unique request skips this
  // search.
  String known = key || unique ? key : FlxG::bitmap->findKeyForBitmap(source);
  Ref<FlxGraphic> graphic =
      cached(FlxG::bitmap->generateKey(known ? known : FlxG::bitmap->getUniqueKey("bitmap"), nullptr, unique), cache,
             [&] { return unique ? source->clone() : source; });
  if (graphic) graphic->unique = unique;
  return graphic;
}

Ref<FlxGraphic> FlxGraphic::fromGraphic(const Ref<FlxGraphic>& source, bool unique, const String& key) {
  // The source itself is enough unless the caller wants a copy or a different key.
  if (!source || (!unique && (!key || key == source->key))) return source;
  return fromBitmapData(source->bitmap, unique, key ? key : source->key);
}

Ref<FlxGraphic> FlxGraphic::fromFrames(const Ref<FlxFramesCollection>& source, bool unique, const String& key) {
  return source ? fromGraphic(source->parent, unique, key) : nullptr;
}

Ref<FlxGraphic> FlxGraphic::fromRectangle(int width, int height, int color, bool unique, const String& key) {
  // A transparent bitmap is never shared, because the caller is going to draw on it.
  unique = unique || static_cast<uint32_t>(color) >> 24 == 0;
  // The key describes the content: 100 x 50 in 0xffff0000 gives "100x50:-65536", as the color is a
  // signed int. Equal opaque rectangles therefore share one graphic.
  String shape = Value(width).toString() + "x"_s + Value(height).toString() + ":"_s + Value(color).toString();
  Ref<FlxGraphic> graphic = cached(FlxG::bitmap->generateKey(shape, key, unique), true,
                                   [&] { return make<BitmapData>(width, height, true, color); });
  graphic->unique = unique;
  return graphic;
}

void FlxGraphic::addFrameCollection(const Ref<FlxFramesCollection>& collection) {
  // A collection without a type isn't registered, so destroy() doesn't reach it.
  if (collection->type) getFramesCollections(collection->type).push(collection);
}

Array<Ref<FlxFramesCollection>> FlxGraphic::getFramesCollections(const Ref<FlxFrameCollectionType>& type) {
  Array<Ref<FlxFramesCollection>> found = frameCollections.get(type);
  // The new list is stored before it is returned, so that what addFrameCollection pushes ends up
  // in the map.
  if (!found) {
    found = Array<Ref<FlxFramesCollection>>::make();
    frameCollections.set(type, found);
    frameCollectionTypes.push(type);
  }
  return found;
}

Ref<FlxFramesCollection> FlxGraphic::getFramesCollection(const Ref<FlxFrameCollectionType>& type) {
  return getFramesCollections(type)[0];
}

// Releases the bitmap, but doesn't dispose it, because other code may still use it: the bitmap is freed with its last
// reference.
void FlxGraphic::destroy() {
  // Comes first: isDestroyed is now true, so a use count that changes during the steps below can't
  // make checkUseCount remove the graphic again.
  bitmap.value = nullptr;
  imageFrame_ = nullptr;
  if (!frameCollections) return;
  // Detaches the map before the loop. A nested call of destroy() then returns at the check above.
  auto collections = std::exchange(frameCollections, nullptr);
  frameCollectionTypes = nullptr;
  for (auto [type, list] : collections)
    for (Ref<FlxFramesCollection> collection : list) collection->destroy();
}

Ref<BitmapData> FlxGraphic::set_bitmap(const Ref<BitmapData>& value) {
  // Null leaves the size alone, so width and height can still be read after destroy().
  if (value) {
    width_ = value->width;
    height_ = value->height;
  }
  return bitmap.value = value;
}

int FlxGraphic::get_width() { return width_; }
int FlxGraphic::get_height() { return height_; }

bool FlxGraphic::set_destroyOnNoUse(bool value) {
  destroyOnNoUse.value = value;
  // Switching the flag on can remove an unused graphic at once.
  checkUseCount();
  return value;
}

int FlxGraphic::set_useCount(int value) {
  // The initial count of 0 doesn't pass through here, so a new graphic stays cached until its
  // count or destroyOnNoUse is set.
  useCount.value = value;
  checkUseCount();
  return value;
}

// Removes the graphic from the cache if nothing uses it. A graphic that a state switch has marked (mustDestroy) stays,
// because the new state may use it again.
void FlxGraphic::checkUseCount() {
  if (useCount <= 0 && destroyOnNoUse && !persist && !mustDestroy && !isDestroyed && FlxG::bitmap)
    FlxG::bitmap->remove(this);
}

Ref<FlxImageFrame> FlxGraphic::get_imageFrame() {
  if (!imageFrame_) imageFrame_ = FlxImageFrame::fromGraphic(this);
  return imageFrame_;
}

String FlxGraphic::toString() {
  return "(key: "_s + key + " | w: "_s + Value(width_).toString() + " | h: "_s + Value(height_).toString() +
         " | useCount: "_s + Value(useCount).toString() + ")"_s;
}

}  // namespace flixel::graphics
