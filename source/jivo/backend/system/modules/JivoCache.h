// Cache of bitmaps, fonts and sounds, which the next screen can reuse. When a screen ends, its assets move to a second
// layer. Assets that the next screen requests move back; the rest is removed once that screen has been created.
#pragma once

#include "openfl/utils/AssetCache.h"

namespace jivo::backend::system::modules {

class JivoCache : public openfl::utils::AssetCache {
 public:
  static inline Ref<JivoCache> instance;
  Map<String, Ref<openfl::display::BitmapData>> bitmapData2;
  Map<String, Ref<openfl::text::Font>> font2;
  Map<String, Ref<openfl::media::Sound>> sound2;

  static void init();
  void construct();

  Ref<openfl::display::BitmapData> getBitmapData(const String& id) override;
  Ref<openfl::text::Font> getFont(const String& id) override;
  Ref<openfl::media::Sound> getSound(const String& id) override;
  bool hasBitmapData(const String& id) override { return bitmapData.exists(id) || bitmapData2.exists(id); }
  bool hasFont(const String& id) override { return font.exists(id) || font2.exists(id); }
  bool hasSound(const String& id) override { return sound.exists(id) || sound2.exists(id); }
  bool removeBitmapData(const String& id) override {
    return AssetCache::removeBitmapData(id) || bitmapData2.remove(id);
  }
  bool removeFont(const String& id) override { return AssetCache::removeFont(id) || font2.remove(id); }
  bool removeSound(const String& id) override { return AssetCache::removeSound(id) || sound2.remove(id); }
  virtual void moveToSecondLayer();
  virtual void clearSecondLayer();
};

}  // namespace jivo::backend::system::modules
