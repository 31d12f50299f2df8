#include "flixel/system/FlxAssets.h"

#include "openfl/display/BitmapData.h"
#include "runtime/Files.h"

namespace flixel::system {

Ref<openfl::display::BitmapData> FlxAssets::getBitmapData(const String& id) {
  return openfl::display::BitmapData::fromFile(id);
}

String FlxAssets::getText(const String& id) {
  std::optional<std::string> text = files::readText(id.view());
  return text ? String(*text) : String();
}

}  // namespace flixel::system
