// Where the framework gets its pictures and texts from.
#pragma once

#include "runtime/runtime.h"

namespace openfl::display {
class BitmapData;
}

namespace flixel::system {

class FlxAssets : public Object {
 public:
  // Null when it is missing. Afresh each time: graphics have a cache of their own, FlxG.bitmap.
  static Ref<openfl::display::BitmapData> getBitmapData(const String& id);
  // An asset's text; null when it is missing.
  static String getText(const String& id);
};

// Types that mods import to annotate their variables.
struct FlxXmlAsset : Abstract {};
struct FlxJsonAsset : Abstract {};

}  // namespace flixel::system
