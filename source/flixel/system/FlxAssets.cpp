/*
 * Forwards bitmap, sound and text requests by asset id to openfl's Assets; the false in the bitmap
 * call turns that class's cache off.
 */
#include "flixel/system/FlxAssets.h"

#include "openfl/display/BitmapData.h"
#include "openfl/media/Sound.h"
#include "openfl/utils/Assets.h"

namespace flixel::system {

using openfl::utils::Assets;

Ref<openfl::display::BitmapData> FlxAssets::getBitmapData(const String& id) { return Assets::getBitmapData(id, false); }

Ref<openfl::media::Sound> FlxAssets::getSound(const String& id) { return Assets::getSound(id); }

String FlxAssets::getText(const String& id) { return Assets::getText(id); }

}  // namespace flixel::system
