// Loads the framework's bitmaps, sounds and texts.
#pragma once

#include "runtime/runtime.h"

namespace openfl::display {
class BitmapData;
}

namespace openfl::media {
class Sound;
}

namespace flixel::system {

class FlxAssets : public Object {
 public:
  // Returns null if the asset is missing. The bitmap isn't cached, because graphics have a cache of their own,
  // FlxG.bitmap.
  static Ref<openfl::display::BitmapData> getBitmapData(const String& id);
  static Ref<openfl::media::Sound> getSound(const String& id);
  static inline const String FONT_DEFAULT = "DejaVu Sans";  // for texts without a font
  // An asset's text; null when it is missing.
  static String getText(const String& id);
};

// Types that mods only use for type annotations.
struct FlxXmlAsset : Abstract {};
struct FlxJsonAsset : Abstract {};

}  // namespace flixel::system
