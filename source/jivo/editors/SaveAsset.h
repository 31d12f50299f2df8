// Files of the mod that is played, or of the game where none is: "data/characters/bf.xml".
#pragma once

#include "flixel/FlxState.h"

namespace jivo::editors {

// An archive or an add-on may stand in front of the folder that is written to; else null.
String whyHidden(const String& asset);
// What "Save As" proposes: "own", the mod's file of this asset, or the add-on's file that hides it. Only a name if that
// file is in an archive.
String proposedFile(const String& asset, const String& own);

// Copies of unsaved work lie in the folder "autosaves" of a mod, or below one of its folders. An archive takes none,
// and a folder beside it would look like a second mod: then the game's own has them.
String autosaveFolder(const String& mod, const String& below = ""_s);
// For a copy there: "hard" gives "hard12-26_14-05", as long as no file is called so.
String unusedAutosaveName(const String& folder, const String& name, const String& extension);
// Returns why it couldn't, or null. The name is another one where a second game was quicker.
String writeAutosave(const String& folder, String& name, const String& extension, const String& text);
// Where such a copy is newer than the file, the last session ended before its work was saved: the player hears of it.
void notifyNewerAutosave(const String& folder, const String& name, const String& file);

// Logs the error and shows it in a dialog of the screen.
void reportSaveError(flixel::FlxState* screen, const String& error);

}  // namespace jivo::editors
