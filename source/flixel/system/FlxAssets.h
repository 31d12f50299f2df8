// Loads assets: bitmaps, sounds and text files.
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
  // Loads a bitmap; null if the asset is missing. The bitmap isn't stored in the asset cache, because graphics have a
  // cache of their own, FlxG.bitmap.
  static Ref<openfl::display::BitmapData> getBitmapData(const String& id);
  static Ref<openfl::media::Sound> getSound(const String& id);
  static inline const String FONT_DEFAULT = "DejaVu Sans";  // for texts without a font
  // Returns the content of a text file; null if the asset is missing.
  static String getText(const String& id);
};

// Types that mods only use for type annotations.
struct FlxXmlAsset : Abstract {};
struct FlxJsonAsset : Abstract {};

}  // namespace flixel::system
