#pragma once

#include "openfl/display/BitmapData.h"
#include "openfl/media/Sound.h"
#include "openfl/text/Font.h"

namespace openfl::utils {

// Cache that Assets checks before it loads anything. Mods may replace it by their own.
class IAssetCache : public Object {
 public:
  using Self = IAssetCache;
  bool enabled = true;

  virtual Ref<display::BitmapData> getBitmapData(const String& id) = 0;
  virtual Ref<text::Font> getFont(const String& id) = 0;
  virtual Ref<media::Sound> getSound(const String& id) = 0;
  virtual bool hasBitmapData(const String& id) = 0;
  virtual bool hasFont(const String& id) = 0;
  virtual bool hasSound(const String& id) = 0;
  virtual bool removeBitmapData(const String& id) = 0;  // returns whether the asset was in the cache
  virtual bool removeFont(const String& id) = 0;
  virtual bool removeSound(const String& id) = 0;
  virtual void setBitmapData(const String& id, const Ref<display::BitmapData>& bitmapData) = 0;
  virtual void setFont(const String& id, const Ref<text::Font>& font) = 0;
  virtual void setSound(const String& id, const Ref<media::Sound>& sound) = 0;
  virtual void clear(const String& prefix = nullptr) = 0;  // everything, or the ids with this prefix
};

}  // namespace openfl::utils
