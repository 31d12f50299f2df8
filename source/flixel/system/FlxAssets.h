// Where the framework gets its pictures and texts from.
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
  // Null when it is missing. Afresh each time: graphics have a cache of their own, FlxG.bitmap.
  static Ref<openfl::display::BitmapData> getBitmapData(const String& id);
  static Ref<openfl::media::Sound> getSound(const String& id);
  static inline const String FONT_DEFAULT = "DejaVu Sans";  // what texts without a font are written in
  // An asset's text; null when it is missing.
  static String getText(const String& id);
};

// Types that mods import to annotate their variables.
struct FlxXmlAsset : Abstract {};
struct FlxJsonAsset : Abstract {};

}  // namespace flixel::system
