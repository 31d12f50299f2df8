// Writes a file of the mod that is played, or of the game where none is: "data/characters/bf.xml".
//
//   if (isSaved(this, saveAsset(path, text))) undos->save();
#pragma once

#include "flixel/FlxState.h"

namespace jivo::editors {

// An archive or an add-on may stand in front of the folder that is written to; else null.
String whyHidden(const String& asset);
String saveAsset(const String& path, const Value& content);  // why it couldn't, or null

// Whether there is no reason why not; else the screen shows it.
bool isSaved(flixel::FlxState* screen, const String& why);

}  // namespace jivo::editors
