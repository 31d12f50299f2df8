// Files of the mod that is played, or of the game where none is: "data/characters/bf.xml".
#pragma once

#include "flixel/FlxState.h"

namespace jivo::editors {

// An archive or an add-on may stand in front of the folder that is written to; else null.
String whyHidden(const String& asset);

// For a copy of unsaved work in this folder: "hard" gives "hard12-26_14-05", as long as no file is called so.
String copyName(const String& folder, const String& name, const String& extension);
// Where such a copy is newer than the file, the last session ended before its work was saved: the player hears of it.
void tellOfCopy(const String& folder, const String& name, const String& file);

// Whether there is no reason why not; else the screen shows it.
bool isSaved(flixel::FlxState* screen, const String& why);

}  // namespace jivo::editors
