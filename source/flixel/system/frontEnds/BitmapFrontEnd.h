// FlxG.bitmap: the cache of graphics by key.
#pragma once

#include "flixel/graphics/FlxGraphic.h"

namespace flixel::system::frontEnds {

using graphics::FlxGraphic;

class BitmapFrontEnd : public Object {
 public:
  using Self = BitmapFrontEnd;
  Map<String, Ref<FlxGraphic>> _cache = Map<String, Ref<FlxGraphic>>::make();
  PROPERTY_READER(int, maxTextureSize);
  PROPERTY_READER(Ref<FlxGraphic>, whitePixel);

  // Returns the graphic of an asset id, a bitmap or frames. Null, with a line in the log, if there is no such image.
  virtual Ref<FlxGraphic> add(const Value& graphic, bool unique = false, const String& key = nullptr);
  virtual Ref<FlxGraphic> addGraphic(const Ref<FlxGraphic>& graphic);
  virtual Ref<FlxGraphic> create(int width, int height, int color, bool unique = false, const String& key = nullptr);
  Ref<FlxGraphic> get(const String& key);
  bool checkCache(const String& key);
  String findKeyForBitmap(const Ref<openfl::display::BitmapData>& bitmap);
  String getUniqueKey(const String& baseKey = nullptr);
  String generateKey(const String& systemKey, const String& userKey, bool unique = false);

  // The functions that remove graphics also destroy them, except for removeKey().
  virtual void remove(const Ref<FlxGraphic>& graphic);
  virtual void removeByKey(const String& key);
  virtual void removeKey(const String& key);
  virtual void removeIfNoUse(const Ref<FlxGraphic>& graphic);
  virtual void clearCache();  // removes unused graphics, unless "persist" is true or "destroyOnNoUse" is false
  virtual void clearUnused();
  virtual void reset();  // removes all graphics, unless their "persist" is true
  virtual void onAssetsReload(const Value& event);
  HIDDEN void markForDestruction();  // at a state switch: graphics that the new state doesn't request are destroyed

  int get_maxTextureSize();
  Ref<FlxGraphic> get_whitePixel();

 private:
  template <class Test>
  void removeAll(Test goes);
  Ref<FlxGraphic> whitePixel_;
  int lastUniqueKey_ = 0;
  bool switching_ = false;
};

}  // namespace flixel::system::frontEnds
