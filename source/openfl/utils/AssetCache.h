/*
 * Holds bitmaps, fonts and sounds in three separate maps keyed by asset id, so one id may have an
 * entry in each. The getters, setters and checks go straight to these maps and don't look at the
 * inherited enabled flag. Assets tests that flag itself before it uses the cache.
 */
#pragma once

#include "openfl/utils/IAssetCache.h"

namespace openfl::utils {

class AssetCache : public IAssetCache {
 public:
  Map<String, Ref<display::BitmapData>> bitmapData = Map<String, Ref<display::BitmapData>>::make();
  Map<String, Ref<text::Font>> font = Map<String, Ref<text::Font>>::make();
  Map<String, Ref<media::Sound>> sound = Map<String, Ref<media::Sound>>::make();

  void construct() {}
  Ref<display::BitmapData> getBitmapData(const String& id) override { return bitmapData.get(id); }
  Ref<text::Font> getFont(const String& id) override { return font.get(id); }
  Ref<media::Sound> getSound(const String& id) override { return sound.get(id); }
  bool hasBitmapData(const String& id) override { return bitmapData.exists(id); }
  bool hasFont(const String& id) override { return font.exists(id); }
  bool hasSound(const String& id) override { return sound.exists(id); }
  // Also remove the asset from the cache of lime.utils.Assets, which has the decoded data.
  bool removeBitmapData(const String& id) override;
  // As with bitmaps and sounds, the result covers only this cache; whether lime's cache had the id
  // isn't reported.
  bool removeFont(const String& id) override;
  bool removeSound(const String& id) override;
  void setBitmapData(const String& id, const Ref<display::BitmapData>& value) override { bitmapData.set(id, value); }
  void setFont(const String& id, const Ref<text::Font>& value) override { font.set(id, value); }
  void setSound(const String& id, const Ref<media::Sound>& value) override { sound.set(id, value); }
  void clear(const String& prefix = nullptr) override;
};

}  // namespace openfl::utils
